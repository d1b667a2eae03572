#pragma once

#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/scene/BackKeyRecievable.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/ControlEventListener.h"

namespace talvek::parts {

class SkillCell;

// A fighter at a glance: statuses, rank and skills. It has a look of its own and is no usual popup: a layout that darkens the
// screen, and that its one button removes.
//
//     auto* const popup = PopupBattleCharacterInfo::createFromCCB();
//     popup->setParameter(fighter, PopupBattleCharacterInfo::OWN);
//     popup->open();
class PopupBattleCharacterInfo : public BuilderNode, public NodeLoadedListener, public BackKeyRecievable {
public:
    static constexpr auto KEY_CLASS_NAME = "PopupBattleCharacterInfo";
    using BattleCharacter = parameter::user::BattleCharacter;
    // Whose fighter it is.
    enum PopupType { OWN, ENEMY, OTHER };

    // Any player's fighter; others are asked of the server.
    static void show(int64_t userId, int64_t battleCharacterId);
    // One that is at hand, at that height in the running scene. Null opens nothing.
    static void show(const BattleCharacter* character, PopupType type, int zOrder);

    static PopupBattleCharacterInfo* createFromCCB();
    ~PopupBattleCharacterInfo() override;
    bool init() override;
    // Before `setParameter`.
    bool _isLargeThumbnail = false;
    void setParameter(const BattleCharacter* character, PopupType type);
    void setRankVisible(bool visible);
    // In the middle of the screen. Null: on the running scene.
    void open(SceneNode* parent = nullptr);
    // What the button does instead of removing the popup.
    ControlEventListener::Handler _checkButtonCallback;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    bool onBackKeyEventRecieved() override;
    void onBackKeyListenerDestroy() override;

private:
    void createBackGround();
    void createModalLayer();
    void showEnemy();
    void showFighter(const BattleCharacter& character);
    void showLeaderSkill(const parameter::master::Skill* skill);
    void showSkills(const BattleCharacter& character);
    void openSkill(const SkillCell& cell) const;

    PopupType _type = OWN;
    ThumbnailBattleCharacter* _thumbnail = nullptr;
    std::vector<SkillCell*> _skillCells;
};

}  // namespace talvek::parts
