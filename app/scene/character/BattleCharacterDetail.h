#pragma once

#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"

namespace talvek {
class BuilderNode;
class ScrollPageView;
namespace parts {
class BattleCharacterParameterGraphTable;
class BattleCharacterStatus;
class ButtonYellow;
class PagerDot;
class TutorialMask;
}  // namespace parts
}  // namespace talvek

namespace talvek::scene {

// One fighter in full: its model, and pages with its runes and statuses, its skills, and those who trained with it.
class BattleCharacterDetail : public Base {
public:
    using Argument = BattleCharacterDetailArgument;

    // Any player's fighter; others' are asked of the server.
    static void pushScene(int64_t userBattleCharacterId, int64_t userId);

    bool init() override;
    void onEnter() override;

private:
    // The argument's, or else the one that the run is making.
    const parameter::user::BattleCharacter* findCharacter() const;
    // From a page that lay above: there the fighter may have changed, or gone.
    void comeBack();
    void initBackground();
    void initModel();
    void initStatus();
    void initPages(bool isEditable);
    void showThemeEventBonus();
    void updatePageView();
    void setBattleCharacterStatus();
    void rename();

    void runeEdit();
    void startRuneTutorial();
    void tutorialRuneEdit();

    const parameter::user::BattleCharacter* _fighter = nullptr;
    // 0 unless it is the player's own.
    int64_t _ownId = 0;
    BuilderNode* _layout = nullptr;
    parts::BattleCharacterStatus* _status = nullptr;
    parts::ButtonYellow* _runeEditButton = nullptr;
    ScrollPageView* _pageView = nullptr;
    parts::PagerDot* _dots = nullptr;
    parts::BattleCharacterParameterGraphTable* _graphTable = nullptr;
    parts::TutorialMask* _mask = nullptr;
};

}  // namespace talvek::scene
