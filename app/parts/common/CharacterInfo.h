#pragma once

#include <string>
#include <vector>

#include "app/parameter/master/ThemeEventTables.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/common/RareStar.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parts {

// The name plate of a character: picture, names, element, specialty, level, awakenings and rarity, and its bonus in a theme
// event.
class CharacterInfo : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "CharacterInfo";

    void setCharacter(const parameter::master::Character* character);
    // The plate follows its growth.
    void setProduceCharacter(const parameter::user::ProduceCharacter* character);
    // Before the character. Null: none.
    void setThemeEvent(const parameter::master::ThemeEvent* event);

    // To show other values than the character's, and less of them.
    void setRarity(int rarity);
    void setPlus(int awakenCount);
    void setCharacterName(const std::string& name);
    void setVisiblePlus(bool visible) { show("_plus", visible); }
    void setVisibleRarity(bool visible) { show("star", visible); }
    void setVisibleLevelNode(bool visible) { show("levelNode", visible); }
    void setVisibleBg(bool visible) { show("_bg", visible); }
    void setVisibleSkillfullTraining(bool visible);
    // The level cap has risen.
    void setColorMaxLabel();
    void addArrowMaxLabel();

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void show(const char* member, bool visible);
    void fill();
    void setThemeEventBonusIcon();

    const parameter::master::Character* _character = nullptr;
    // Null if the plate shows a master character.
    const parameter::user::ProduceCharacter* _produceCharacter = nullptr;
    std::vector<const parameter::master::ThemeEventCharacterEventBonus*> _eventBonuses;
    RareStar* _stars = nullptr;
};

}  // namespace talvek::parts
