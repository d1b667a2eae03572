#pragma once

#include <array>

#include "app/scene/SceneBase.h"

namespace talvek {
class ProduceTrainingOperator;

}  // namespace talvek

namespace talvek::parameter::master {
class Character;
}

namespace talvek::parameter::user {
class Menu;
class TrainingResult;
}  // namespace talvek::parameter::user

namespace talvek::parts {
class CharacterModel;
class ProduceRainbow;
class ProduceRewardAnimation;
class ProduceTraining;
class TutorialMask;
}  // namespace talvek::parts

namespace talvek::scene {

// A turn's training. The player looks over the grounds and chooses one; then its cut-ins play, the main character trains,
// and what that has brought is told.
class ProduceTraining : public Base {
public:
    void onEnter() override;
    void update(float seconds) override;
    bool onBackKeyEventRecieved() override;

private:
    using Menu = parameter::user::Menu;

    // --- Setting up.
    void setup();
    void setup3D();
    void addTraining(const Menu& menu);
    void addTrainees(const Menu& menu);
    void film(int camera, bool loop);
    SceneNode* findLocator(const std::string& name) const;
    bool place(SceneNode* model, const std::string& locator) const;
    ProduceTrainingOperator* operatorOf(const Menu& menu) const;

    // --- Choosing.
    void focus(const Menu& menu);
    void decide(const Menu& menu);
    void setReward(const parameter::user::TrainingResult& result);

    // --- The chosen training, in this order. One of the first three plays at most.
    void runRorezoCutInAnimation();
    void runLimitTrainingCutInAnimation();
    void runRainbowAnimation();
    void runSpecialTugButtonAnimation();
    void runSpecialTugCutinAnimation();
    void runMainCharacterTrainingAnimation();
    void runCutIn(const char* name);

    // --- The tutorial.
    void setupTutorial();
    void teachTrainings();
    void teachInjuries();
    void pointAtTrainings();

    parts::ProduceTraining* _screen = nullptr;
    parts::ProduceRainbow* _rainbow = nullptr;
    parts::ProduceRewardAnimation* _reward = nullptr;
    parts::TutorialMask* _tutorialMask = nullptr;
    // By training id, from 1.
    std::array<ProduceTrainingOperator*, 6> _operators{};
    // The ground's file without its ending.
    std::string _groundName;
    RefPtr<SceneNode> _locators;
    // Null until the player has chosen.
    const Menu* _chosen = nullptr;
    // Before the training.
    float _fitness = 0;
};

}  // namespace talvek::scene
