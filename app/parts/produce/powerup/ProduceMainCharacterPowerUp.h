#pragma once

#include <memory>
#include <vector>

#include "app/parameter/master/ProduceTables.h"
#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

class ButtonDecide;
class ProduceMainCharacterSkillLevelUp;
class ProduceMainCharacterStatusUp;
class TutorialMask;

// The screen on which the run's points are spent on the main character's statuses and skills. It works on copies: nothing
// reaches the run until the player decides.
class ProduceMainCharacterPowerUp : public BuilderPart {
public:
    using ExperimentPoint = parameter::master::ExperimentPoint;

    static ProduceMainCharacterPowerUp* create() { return make<ProduceMainCharacterPowerUp>(); }
    bool init() override;

    // The run has been changed; the player leaves without a change.
    std::function<void()> _decideCallback, _returnCallback;

    // --- In this order, each time that it is shown.
    void initData();
    void setBattleCharacter(const parameter::user::BattleCharacter& character);
    void setPossessionExp(const ExperimentPoint* points);
    void setBattleCharacterSkillList(const std::vector<parameter::user::BattleCharacterSkill>& skills);
    void runInAnimation() { runAnimation("in"); }
    void showStatusUp();

    // Without a skill of this id the page stays.
    void showSkillLevelUp(int skillId);
    bool isChangedExp() const;
    void openConfirmationPopup(bool decide);
    // Writes the copies into the run.
    void onTappedDecideButton();

    // Lifts the points above the tutorial's mask, and lets them down again.
    void setupTutorial();
    void hideTutorial();

    void update(float seconds) override;

private:
    void decide();
    void leave();
    void showTab(bool isStatus);
    void showPoints();

    // The lesson; each goes on to the next.
    void startLesson();
    void pointAtAttack();
    void pointAtPlus();
    void praiseRank();
    void explainTargetLine();
    void pointAtDecide();

    parameter::user::BattleCharacter _battleCharacter;
    ExperimentPoint _startingPoints;
    // Shared with all pages, which spend from it.
    std::shared_ptr<ExperimentPoint> _points;
    ProduceMainCharacterStatusUp* _statusView = nullptr;
    ProduceMainCharacterSkillLevelUp* _skillView = nullptr;
    ButtonDecide* _decideBtn = nullptr;
    TutorialMask* _tutorialMask = nullptr;
};

}  // namespace talvek::parts
