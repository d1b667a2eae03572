#pragma once

#include <array>

#include "app/parts/produce/preparation/ProducePreparationDeck.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"

namespace talvek::parts {
class CharacterModel;
class ProduceCharacterSelect;
class ProducePreparationStep1;
class ProducePreparationStep2;
class ProducePreparationStep3;
}  // namespace talvek::parts

namespace talvek::scene {

// Before a run, in three steps on a small stage: its main character, its companions, and the start.
class ProducePreparation : public Base {
public:
    using Argument = ProducePreparationArgument;
    enum class State { SelectMainCharacter, EditDeck, FinalConfirmation, None };

    void onEnter() override;

private:
    // --- Setting up.
    void setupStage();
    void setupLayout();
    void setupSteps();
    void setupTutorial();

    // --- The steps.
    void setState(State state);
    void leaveState(State next);
    void showTabs();
    void setStateSelectMainCharacter(State previous);
    void setStateEditDeck(State previous);
    void setStateFinalConfirmation();
    void moveCamera();
    void showMainCharacter();
    void showDeck();
    // In the tutorial: says so, and then lets only this be pressed.
    void guide(std::vector<parts::TutorialMask::Text> texts, SceneNode* button);

    void decide();
    void goBack();
    void openProduceCharacterSelect();

    // --- The start.
    void confirmToStartProduce(bool isAuto);
    void offerTutorialComic();
    void requestProduceStartApi(bool isAuto);
    void setOut(bool isAuto);
    void startProduce(bool isAuto);

    int _produceId = 1;
    State _state = State::None;
    BuilderNode* _layout = nullptr;
    parts::CharacterModel* _mainModel = nullptr;
    std::array<parts::CharacterModel*, parts::PRODUCE_DECK_SIZE> _companionModels{};
    parts::ProducePreparationStep1* _step1 = nullptr;
    parts::ProducePreparationStep2* _step2 = nullptr;
    parts::ProducePreparationStep3* _step3 = nullptr;
    // Null until a slot is tapped.
    parts::ProduceCharacterSelect* _characterSelect = nullptr;
    parts::TutorialMask* _tutorialMask = nullptr;
    // Until the request fails; after a success for good.
    bool _isRequesting = false;
};

}  // namespace talvek::scene
