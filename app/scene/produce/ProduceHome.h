#pragma once

#include <vector>

#include "app/parameter/produce/PointConversion.h"
#include "app/parameter/user/BattleCharacter.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"

namespace talvek {
class BuilderNode;
}

namespace talvek::parts {
class BattlePreparation;
class CharacterModel;
class ProduceCompleteRewardAnimation;
class ProduceHome;
class ProduceHomeTitle;
class ProduceMainCharacterPowerUp;
class TutorialMask;
}  // namespace talvek::parts

namespace talvek::scene {

// The hub of a run, where the main character stands between the stories. Here the player decides what a turn is spent on,
// spends points, goes into a match, or completes the run. Each heading below has a source file of its own.
class ProduceHome : public Base {
public:
    using Argument = ProduceHomeArgument;

    void onEnter() override;
    bool onBackKeyEventRecieved() override;

private:
    // --- The view and the actions of a turn.
    void build();
    void addMainCharacter();
    void addHubPart();
    void setButtonCallback();
    void enterMode();
    parts::ProduceHomeTitle* addTitle();
    void refresh();
    void showCondition();
    void setupView();
    // Music, ground, camera and the main character's place.
    void reloadEnvironment();
    // The camera's file of the ground that is shown.
    std::string getCameraPath() const;
    void updateModelPoseAndVoice(float fitness);
    void showHowToProducePopup();
    void goToTraining();
    void rest();
    void takeWalk();
    // Whether a tap is still one of those that a story is read by.
    bool isHasty() const;
    void chooseMaster();
    void toggleLimitTraining();
    void playCutIn(const char* name, const char* sound);

    // --- Growth.
    void setPowerUpView();
    void setEquipSkillView();
    void showTargetView(SceneNode* view);
    // Back from one of the two.
    void updateTargetView(SceneNode* view);

    // --- Rainbow.
    void setRainbowView();
    void showRainbowMiracle();
    void onWeatherSpent();
    void runRainbowBridge();
    void raiseRainbow(BuilderNode* cutIn);
    void initPointConvList();
    void showPointConvList(const std::function<void()>& onConverted);
    void showPointConvPopup(const parameter::PointConversion& conversion);

    // --- Battle.
    void setBattleCharacterSelect();
    void buildBattlePreparation();
    void addEnemies();
    void addTeammates();
    void closeBattlePreparation();
    bool decideParty();
    void askAboutEmptySlot();

    // --- Completion.
    void showCompletePanel();
    void showChangeNamePopup();
    void setCompletePopup();
    void runCompleteAnimation(bool fromTutorial);
    void showCompletion(parts::ProduceCompleteRewardAnimation* rewards);
    void setCompleting(bool isCompleting);

    // --- Tutorial.
    void updateTutorial();
    void showFirstTrainingTutorial();
    void showSecondTrainingTutorial();
    void showStatusUpTutorial();
    void showRestTutorial();
    void showEquipSkillTutorial();
    void showCompleteTutorial();
    // Once the guide's box has gone.
    void pointAt(SceneNode* button);
    // While one of the views of growth is open, which have lessons of their own.
    void suspendTutorial();
    void advanceTutorial();

    int _mode = Argument::TURN;
    parts::ProduceHome* _produceHome = nullptr;
    parts::CharacterModel* _characterModel = nullptr;
    bool _voicePlayed = false;
    double _openSince = 0;

    // Both are made when they are first asked for.
    parts::ProduceMainCharacterPowerUp* _powerUpView = nullptr;
    parts::BattlePreparation* _battlePreparation = nullptr;
    // What is shown in place of the hub's part, or null.
    SceneNode* _openView = nullptr;

    std::vector<parameter::PointConversion> _pointConversionList;

    // The preparation points into both.
    std::vector<parameter::user::BattleCharacter> _enemyCharacters, _produceCharacters;
    bool _skipEmptySlotCheck = false;

    // From the request on, unless it is given up.
    bool _isCompleting = false;
    // Null outside the tutorial.
    parts::TutorialMask* _tutorialMask = nullptr;
};

}  // namespace talvek::scene
