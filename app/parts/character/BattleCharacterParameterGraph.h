#pragma once

#include <string>
#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/chart/ParameterDrawNode.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// The eight statuses of a fighter as a radar chart. Set the fighter, then draw the polygons wanted; each takes the place of
// the one of its kind:
//
//     graph->_battleCharacter = fighter;
//     graph->setBaseStatus();
//     graph->setRuneStatus();
//     graph->setVisibleStatusLabel(true);
class BattleCharacterParameterGraph : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "BattleCharacterParameterGraph";
    using BattleCharacter = parameter::user::BattleCharacter;

    // Not owned; to be set again when the player's data was refreshed.
    const BattleCharacter* _battleCharacter = nullptr;

    // The four lines above.
    void showWithRunes(const BattleCharacter* fighter);
    // Without runes, and with them.
    void setBaseStatus();
    void setRuneStatus();
    // What a fighter of this style should reach.
    void setTargetStatus();
    // The same fighter with other values: drawn once more over the first polygon.
    void updateBaseStatus();
    void setChangedStatus();
    void updateChangedStatus();
    // The values in figures, with what runes add.
    void setVisibleStatusLabel(bool visible);

    // For the guide of the runes: a figure to point at, and the target above its dark ground.
    SceneNode* getHpStatusRuneNode() const { return getVariable("_attackLabel2"); }
    void setupTutorial();

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    enum GraphType { RUNE, BASE, TARGET };
    std::vector<ParameterDrawNode::VertData> createVertData(GraphType type) const;
    float valueOf(GraphType type, size_t axis) const;
    void recreate(RefPtr<ParameterDrawNode>& polygon, int z);
    void updateSprites();

    ParameterDrawNode::Labels _vertices;
    RefPtr<ParameterDrawNode> _runePolygon, _basePolygon, _changedPolygon, _targetPolygon;
};

}  // namespace talvek::parts
