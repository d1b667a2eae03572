#pragma once

#include <vector>

#include "app/parts/BuilderPart.h"

namespace talvek::parameter {
class LimitTrainingCondition;
}

namespace talvek::parameter::user {
class BattleCharacter;
}

namespace talvek::parts {

class NovelFooter;
class ProduceHomeSubMenu;

// What lies over the hub's 3D ground: the main character's card, and a button for each thing that can be done there. What
// the buttons do is up to the scene.
class ProduceHome : public BuilderPart {
public:
    using Callback = std::function<void()>;

    static constexpr auto KEY_ANIMATION_IN = "ProduceHomeIn", KEY_ANIMATION_OUT = "ProduceHomeOut";
    static constexpr auto KEY_ANIMATION_OUT_LOOP = "ProduceHomeOutLoop";

    static ProduceHome* create() { return make<ProduceHome>(); }
    bool init() override;

    Callback _powerUpCallback, _skillEquipCallback, _trainingCallback, _battleCallback, _completeCallback, _changeNameCallback;
    void setSleepButtonCallback(Callback callback);
    void setRefreshButtonCallback(Callback callback);
    void setTeacherButtonCallback(Callback callback);

    // --- What it shows of the run.
    void setup();
    void setStatusTable(const parameter::user::BattleCharacter* character);
    // The marks for points to spend and for a skill to equip.
    void updateHintFlg();
    void setBattleCharacterName(const std::string& name);
    void addChildToHeaderNode(SceneNode* node);

    // --- A turn. The sub-menu shows its flags with `updateSubMenuButton`.
    void setTrainingBtnVisible(bool visible);
    void setMainBtnEnable(bool enabled);
    void setTrickMarkVisible(bool visible);
    void setMasterFlag(bool hasMaster);
    void setCampFlag(bool isStormy);
    void setAppearMonsterButton();
    void showLimitTrainingInfo(const parameter::LimitTrainingCondition* condition, Callback onTap);
    // Nothing while touches are off.
    void showRainbow(const Callback& onTap);
    void updateSubMenuButton();

    // --- A match, and the end of the run.
    void setStartBattleBtnVisible(bool visible);
    void showCompleteBtn();
    // After `showCompleteBtn`.
    void setCompleteBtnEnabled(bool enabled);

    // --- Coming and going.
    void setTouchEnabled(bool enabled);
    void runFadeInAnimation(bool) { setVisible(true); }
    void runFadeOutAnimation(Callback done);
    void hideGlobalMenu() {}

    // --- For the tutorial to point at.
    SceneNode* getSleepBtn() const;
    Control *_buttonTraining = nullptr, *_buttonStatusUp = nullptr, *_buttonSkillEquip = nullptr, *_buttonComplete = nullptr;

private:
    BuilderNode* group(const char* name) const { return layout()->getVariableAs<BuilderNode*>(name); }
    Control* bind(const BuilderNode* holder, const char* name, Callback onTap);
    void bindButtons();
    void goToBattle();
    void setTrainingLook(const char* picture, const char* caption);
    void showBridgeMap();

    ProduceHomeSubMenu* _subMenu = nullptr;
    NovelFooter* _footer = nullptr;
    BuilderNode* _completePanel = nullptr;
    std::vector<Control*> _buttons;
    bool _hasUnequippedSkill = false;
};

}  // namespace talvek::parts
