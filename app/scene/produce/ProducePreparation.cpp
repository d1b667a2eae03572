/*
 * Prepares a run in three steps: choosing the main character, filling the deck and confirming the
 * start. One 3D stage shows the chosen characters behind the panels. setState makes each change of
 * step: it sends the old panel out, then updates tabs and camera and brings the new one in. The
 * start goes from confirmToStartProduce through requestProduceStartApi and setOut to startProduce,
 * with _isRequesting holding off the back button and a second request. When _tutorialMask is set,
 * choices are preset, questions are skipped and guide limits touches to one button.
 */
#include "app/scene/produce/ProducePreparation.h"

#include "app/3d/CharacterModel.h"
#include "app/AppData.h"
#include "app/Voice.h"
#include "app/api/produce/ApiProduce.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ProduceBooking.h"
#include "app/parameter/produce/ProduceStart.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/comic/PopupComicReader.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/PopupCaptureProduce.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/preparation/PopupConfirmProduceStart.h"
#include "app/parts/produce/preparation/PopupProduceStartConfirm.h"
#include "app/parts/produce/preparation/ProduceCharacterSelect.h"
#include "app/parts/produce/preparation/ProducePreparationSteps.h"
#include "app/scene/SceneManager.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/produce/PlainStage.h"
#include "app/scene/produce/ProduceSceneManager.h"
#include "app/scene/tutorial/TutorialControllers.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/action/Actions.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/Audio.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"
#include "lib/cc/WebView.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

namespace {

namespace master = parameter::master;
using Player = parameter::user::Data;
using parts::CharacterModel;
using parts::PopupFrame;

// Set when the comic is opened, so that offerTutorialComic comes up before manual starts until
// then.
constexpr auto KEY_READ_TUTORIAL_COMIC = "AppData::KEY_UD_READ_PRODUCE_TUTORIAL_COMIC";
constexpr auto START_WARNING = master::Config::Type(134);
constexpr auto TAB_IMAGE = "2d/produce/preparetion/prduce_preparation_header_bg";

// Serves the camera as well as the characters, so setPose can place either.
struct Pose {
    Vec3 position, rotation;
};
// By state.
constexpr Pose CAMERAS[] = {
    {{-168, 128, -1132}, {-12, 0, 0}}, {{-167, 295, -1162}, {-22, 0, 0}}, {{-167, 195, -1162}, {-12, 0, 0}}};
// Taken at once in setOut, without the eased move used between the steps.
constexpr Pose SETTING_OUT_CAMERA = {{-162.33546f, 148.95575f, -1443.8767f}, {-10.03228f, 0.447174f, 0}};
constexpr Pose MAIN_CHARACTER = {{-163, 0, -1830}, {0, 0, 0}};
// By slot.
constexpr Pose COMPANIONS[] = {{{-320, 0, -2050}, {0, 12, 0}}, {{-280, 0, -2400}, {0, 4, 0}}, {{-240, 0, -3000}, {0, 0, 0}},
                               {{-102, 0, -3000}, {0, 0, 0}},  {{-23, 0, -2400}, {0, -4, 0}}, {{5, 0, -2050}, {0, -12, 0}}};
constexpr Vec3 GROUND_MIDDLE = {-163, 0, -2400};
constexpr float CAMERA_SECONDS = 0.5f, CAMERA_EASE = 0.2f;
constexpr float TUTORIAL_BOX_Y = 60;

void setPose(SceneNode* node, const Pose& pose) {
    node->setPosition3D(pose.position);
    node->setRotation3D(pose.rotation);
}

// From 0.
voice::Character produceVoice(int line) { return voice::Character(int(voice::Character::PRODUCE) + line); }

// Null without any.
const parameter::user::Item* findTickets() {
    const auto stacks = Player::getInstance()->findItemTypePtrList(master::Item::PurposeType::AUTO_PRODUCE_TICKET);
    // The first stack stands for all: if it holds 2 and another holds 5, ticketCount gives 2, and
    // the start request uses the first one's item.
    return stacks.empty() ? nullptr : stacks.front();
}

int ticketCount() { return findTickets() ? findTickets()->count : 0; }

const master::ThemeEvent* themeEvent() { return parameter::EventManager::getInstance()->getActiveThemeEvent(); }

}  // namespace

void ProducePreparation::onEnter() {
    Base::onEnter();
    // The model exists from the first entry on, so this marks a return from a scene pushed on top.
    // Stage, panels and state are kept, and just the characters are refreshed.
    if (_mainModel) {
        // The list of characters was on top, where they may have grown.
        _step1->setPageViewProduceCharacter(_step1->getProduceCharacter());
        // In the first step this can wait, because setStateEditDeck passes the character on when
        // the player moves forward.
        if (_state == State::EditDeck) _step2->setMainCharacter(_step1->getProduceCharacter());
        for (CharacterModel* const model : _companionModels) {
            if (model->isVisible()) model->animateBasic(parts::AnimBattleDefault);
        }
        return;
    }
    // The id is settled before the setup below, which uses it for the course name and the energy
    // cost. Without an argument the member keeps the value it had.
    if (const auto* const argument = getArgument<Argument>()) _produceId = argument->produceId;
    AppData::getUserKVS()->setIntegerForKey(parameter::user::KEY_PRODUCE_ID, _produceId);
    Audio::getInstance()->playBGM("sound/bgm/bgm_produce_01", 0);
    // The order matters: the tutorial presets the panels made by setupSteps and has to come before
    // showMainCharacter and setState, which show its choice and its guide. showMainCharacter also
    // needs the model from setupStage.
    setupStage();
    setupSteps();
    setupLayout();
    if (TutorialManager::getInstance()->isEqual(TutorialManager::PRODUCE_PREPARATION)) setupTutorial();
    showMainCharacter();
    setState(State::SelectMainCharacter);
    _layout->runAnimation("in");
}

// --- Setting up.

void ProducePreparation::setupStage() {
    activate3dLayer(FIELD_OF_VIEW, FLAT_DEPTH);
    setBackgroundModel("3d/models/bg/bg_produce2_01/bg_produce2_preparation.c3b");
    // The background may be null, in which case the characters stand without it.
    if (getBackgroundModel()) getBackgroundModel()->setPosition3D(GROUND_MIDDLE);
    setPose(getCamera(), CAMERAS[0]);
    get3dLayer()->addChild(_mainModel = CharacterModel::create());
    setPose(_mainModel, MAIN_CHARACTER);
    // One hidden model is made for each slot and reused by showDeck for whatever the deck holds.
    // COMPANIONS needs a pose for each slot.
    for (size_t slot = 0; slot < _companionModels.size(); ++slot) {
        CharacterModel* const model = _companionModels[slot] = CharacterModel::create();
        setPose(model, COMPANIONS[slot]);
        model->setVisible(false);
        get3dLayer()->addChild(model);
    }
}

void ProducePreparation::setupLayout() {
    _layout = parts::addLayout(this, "ccbi/parts/produce/ProducePreparation.ccbi");
    const auto* const course = rules().findProduceByProduceId(_produceId);
    // A course that isn't found leaves the name empty, so the label reads just "로 출발".
    _layout->setLabelText("_text", "%s로 출발", ASSERTED(course) ? course->produceTitle.c_str() : "");
    _layout->setHandler("decide", [this] { decide(); });
    _layout->getVariableAs<parts::ButtonReturn*>("back")->returnCallback = [this] { goBack(); };
    _layout->setHandler("_strategyButton", [this] {
        if (!_isRequesting) parts::PopupCaptureProduce::create()->open();
    });
}

void ProducePreparation::setupSteps() {
    // The level follows the player's highest rank, and the first step and the deck view get the
    // same one.
    const auto* const level = rules().findProduceRecommendLevel(Player::getInstance()->findProduceMaxRank());
    _step1 = make<parts::ProducePreparationStep1>();
    _step1->setThemeEvent(themeEvent());
    _step1->sortPageView();
    _step1->setProduceRecommendLevel(level);
    _step1->_characterChangedCallback = [this] { showMainCharacter(); };

    _step2 = make<parts::ProducePreparationStep2>();
    _step2->setThemeEvent(themeEvent());
    _step2->getDeckView()->setProduceRecommendLevel(level);
    _step2->getDeckView()->_tapCallback = [this] { openProduceCharacterSelect(); };
    _step2->_deckChangedCallback = [this] { showDeck(); };
    // The list is pushed on top, so this scene stays alive and is refreshed by the early branch of
    // onEnter.
    _step2->setHandler("stcharaListBtn", [] { Manager::getInstance()->pushScene("ProduceCharacterList"); });

    _step3 = make<parts::ProducePreparationStep3>();
    _step3->setAutoProducePoint(ticketCount());
    _step3->setUsePoint(parameter::ProduceBooking::getConsumeEnergy(_produceId));
    _step3->_startCallback = [this] {
        // The state is checked as well, because the panel remains visible while its "back_out"
        // animation plays after a step back.
        if (!_isRequesting && _state == State::FinalConfirmation) confirmToStartProduce(_step3->isAutoProduce());
    };
    // The list type is spelled out because the three pointers have different types, from which
    // none could be deduced.
    for (SceneNode* const step : std::initializer_list<SceneNode*>{_step1, _step2, _step3}) {
        step->setVisible(false);
        addChild(step);
    }
}

void ProducePreparation::setupTutorial() {
    addChild(_tutorialMask = parts::TutorialMask::create());
    // The tutorial plays with a fixed character and deck, so both are set before anything is
    // shown.
    _step1->setPageViewProduceCharacter(
        Player::getInstance()->findProduceCharacter(parts::ProducePreparationStep2::TUTORIAL_CHARACTER_ID));
    _step2->setTutorialDeck();
}

// --- The steps.

void ProducePreparation::setState(State state) {
    // Has to run before _state changes, because leaveState reads the old step from it.
    leaveState(state);
    // From here on _state is the new step, which showTabs and moveCamera rely on. The old one
    // tells the entering step from which side it was reached.
    const State previous = std::exchange(_state, state);
    showTabs();
    // The last step has a start button of its own, so the common decide button is hidden there.
    showMembers(_layout, state != State::FinalConfirmation, {"decideBtnNode"});
    moveCamera();
    if (state == State::SelectMainCharacter) return setStateSelectMainCharacter(previous);
    if (state == State::EditDeck) return setStateEditDeck(previous);
    setStateFinalConfirmation();
}

void ProducePreparation::leaveState(State next) {
    if (_state == State::SelectMainCharacter) _step1->runOutAnimation();
    // The argument is true on the way back to the first step and false on the way to the
    // confirmation.
    if (_state == State::EditDeck) _step2->startOutAnimation(next != State::FinalConfirmation);
    // The panel is hidden when the animation has ended, as hiding it now would cut the animation
    // off.
    if (_state == State::FinalConfirmation) _step3->runAnimation("back_out", [this] { _step3->setVisible(false); });
}

void ProducePreparation::showTabs() {
    const auto onIn = [this](State state) { return _state == state ? "on" : "off"; };
    _layout->setSpriteTexture("state1", "%s_%s.png", TAB_IMAGE, onIn(State::SelectMainCharacter));
    _layout->setSpriteTexture("state2", "%s_%s.png", TAB_IMAGE, onIn(State::EditDeck));
    // The third picture also depends on the course. For course 3 in the deck step, it ends in
    // "_produce03_off.png", while the second tab's ends in "_on.png".
    _layout->setSpriteTexture("state3", "%s_produce%02d_%s.png", TAB_IMAGE, _produceId, onIn(State::FinalConfirmation));
}

void ProducePreparation::setStateSelectMainCharacter(State previous) {
    _step1->runInAnimation(previous == State::EditDeck);
    // The first step shows the main character alone. showDeck brings the companions back on the
    // way forward.
    for (CharacterModel* const model : _companionModels) model->setVisible(false);
    _layout->setSpriteTexture("decideSprite", "2d/common/text/text_decide_main.png");
    guide({{localized(Localized::GUIDE_CHOOSE_MAIN), "", -1}, {localized(Localized::GUIDE_CHOOSE_THIS), "", -1}},
          _layout->getVariable("decideBtnNode"));
}

void ProducePreparation::setStateEditDeck(State previous) {
    // Coming back from the confirmation, neither the character nor the deck has changed and the
    // companions are still standing, so nothing is loaded again.
    if (previous == State::SelectMainCharacter) {
        _step2->setMainCharacter(_step1->getProduceCharacter());
        showDeck();
    }
    _layout->setSpriteTexture("decideSprite", "2d/common/text/text_decide_nakama.png");
    _step2->startInAnimation(previous == State::FinalConfirmation);
    guide({{localized(Localized::GUIDE_CHOOSE_FELLOWS), "", 1}, {localized(Localized::GUIDE_DECK_MATTERS), "doriro_nv_013", 5}},
          _layout->getVariable("decideBtnNode"));
}

void ProducePreparation::setStateFinalConfirmation() {
    // There is a character here, because decide doesn't leave the first step without one.
    _step3->setNameLabelText(_step1->getProduceCharacter()->master->name);
    _step3->runAnimation("in");
    guide({{localized(Localized::GUIDE_READY), "doriro_nv_011", -1},
           {localized(Localized::GUIDE_START_PRODUCE), "doriro_nv_016", -1}},
          _step3->layout()->getVariable("_startBtnNode"));
}

void ProducePreparation::moveCamera() {
    // The state's number is the index, so CAMERAS has to keep the order of the states.
    const Pose& pose = CAMERAS[int(_state)];
    // Stops a move still under way, which would otherwise pull against the new one after a quick
    // change of step.
    getCamera()->stopActions();
    // Turning and moving are separate actions that run side by side for the same half second.
    getCamera()->runAction(EaseIn::create(RotateTo::create(CAMERA_SECONDS, pose.rotation), CAMERA_EASE));
    getCamera()->runAction(EaseIn::create(MoveTo::create(CAMERA_SECONDS, pose.position), CAMERA_EASE));
}

void ProducePreparation::showMainCharacter() {
    const auto* const character = _step1->getProduceCharacter();
    // With nothing selected, the model stays as it was.
    if (!character) return;
    // Loading a model can make this frame long. A zero delta for the next one keeps animations
    // from jumping ahead by that time.
    Engine::getInstance()->setNextDeltaTimeZero(true);
    _mainModel->initWithData(character->master);
    _mainModel->animateBasic(parts::AnimBattleDefault, nullptr, 0);
    voice::play(produceVoice(randomInt(0, 1)), character->master);
}

void ProducePreparation::showDeck() {
    const parts::ProduceDeck& deck = _step2->getCurrentDeck();
    for (size_t slot = 0; slot < _companionModels.size(); ++slot) {
        CharacterModel* const model = _companionModels[slot];
        // An empty slot ends the condition before its entry is read, and a model that fails to
        // load stays hidden too. With slots 0 and 3 filled, models 0 and 3 are shown. Visibility
        // thus marks a slot in use, which onEnter and setOut go by.
        model->setVisible(deck[slot] && model->initWithData(deck[slot]->master));
        if (!model->isVisible()) continue;
        model->equipBattleDefault();
        model->animateBasic(parts::AnimBattleWin);
    }
}

// Blocks touches while the texts are read, then lets through the given button alone and marks it.
// Does nothing outside the tutorial.
void ProducePreparation::guide(std::vector<parts::TutorialMask::Text> texts, SceneNode* button) {
    if (!_tutorialMask) return;
    _tutorialMask->letNothing();
    // An alert from the previous step would still point at the old button.
    _tutorialMask->hideAlert();
    const auto pointAtButton = [this, button] {
        _tutorialMask->hideTextBox(nullptr);
        _tutorialMask->letOnly(button);
        _tutorialMask->showAlert(button, {});
    };
    _tutorialMask->showTextBox(std::move(texts), pointAtButton, TUTORIAL_BOX_Y);
}

void ProducePreparation::decide() {
    // Without a character this falls through to the next check, which returns, so the tap has no
    // effect. In the final step it has none either.
    if (_state == State::SelectMainCharacter && _step1->getProduceCharacter()) return setState(State::EditDeck);
    if (_state != State::EditDeck) return;
    const parts::ProduceDeck& deck = _step2->getCurrentDeck();
    const auto goOn = whileAlive(this, [this] { setState(State::FinalConfirmation); });
    // The tutorial and a full deck go straight on. A single null among the slots is enough to ask
    // first.
    if (_tutorialMask || std::find(deck.begin(), deck.end(), nullptr) == deck.end()) return goOn();
    parts::PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "덱에 빈 곳이 있습니다만\n괜찮으십니까?",
                                     PopupFrame::closing(goOn));
}

// Undoes the innermost thing first: an open character list, then one step, and from the first step
// the scene itself. While a request is out, nothing is undone.
void ProducePreparation::goBack() {
    if (_isRequesting) return;
    if (_characterSelect && _characterSelect->isOpen()) return _characterSelect->close();
    // Counts on the states being numbered in the order of the steps: the confirmation leads back
    // to the deck, the deck to the main character.
    if (_state != State::SelectMainCharacter) return setState(State(int(_state) - 1));
    changeToHome(HomeType::PRODUCE, Manager::PRODUCE_PREPARATION);
}

void ProducePreparation::openProduceCharacterSelect() {
    // Made at the first opening and kept, so its callbacks are set once. requestProduceStartApi
    // later asks it for the supporter.
    if (!_characterSelect) {
        addChild(_characterSelect = make<parts::ProduceCharacterSelect>());
        _characterSelect->setThemeEvent(themeEvent());
        _characterSelect->_closeCallback = [this] {
            _step2->setVisible(true);
            _layout->runAnimation("in");
        };
        _characterSelect->_decidedCallback = [this](const parts::ProduceDeck& deck) {
            _step2->setCurrentDeck(deck);
            showDeck();
            // A decision also has to bring back the deck panel and the layout, so it runs the same
            // steps as closing.
            _characterSelect->_closeCallback();
        };
        _characterSelect->_supporterResetCallback = [this] {
            _step2->resetSupportCharacterInDeckList();
            showDeck();
        };
    }
    // The list is reused, so each opening hands it the current character and deck.
    _characterSelect->open(_step1->getProduceCharacter(), _step2->getCurrentDeck());
    _layout->runAnimation("out");
    _step2->setVisible(false);
}

// --- The start.

void ProducePreparation::confirmToStartProduce(bool isAuto) {
    if (_tutorialMask) return requestProduceStartApi(isAuto);
    // Comes up for manual starts alone. After the comic this method is called again, finds the
    // flag set and goes on to the question.
    if (!isAuto && !AppData::getUserKVS()->getBoolForKey(KEY_READ_TUTORIAL_COMIC, false)) return offerTutorialComic();
    // The two popups differ in type and content, but share the right button's callback through
    // this base pointer.
    PopupFrame* question = nullptr;
    if (isAuto) {
        auto* const popup = make<parts::PopupConfirmProduceStart>();
        popup->setCurrentProducePoint(ticketCount());
        question = popup;
    } else {
        auto* const popup = make<parts::PopupProduceStartConfirm>();
        popup->setProdcueId(_produceId);
        const VariantValue warning = rules().getConfigValue(START_WARNING);
        // The warning text is optional, so a null value leaves the popup without an alert.
        if (!warning.isNull()) popup->setAlertText(warning.asString());
        question = popup;
    }
    question->setButtonCallback(PopupFrame::ButtonType::Right,
                                PopupFrame::closing(whileAlive(this, [this, isAuto] { requestProduceStartApi(isAuto); })));
    question->open();
}

void ProducePreparation::offerTutorialComic() {
    // The flag is written before the comic opens, or closing it would lead back to the same offer.
    // The chat is hidden while the comic is open.
    const auto showComic = whileAlive(this, [this] {
        AppData::getUserKVS()->setBoolForKey(KEY_READ_TUTORIAL_COMIC, true);
        parts::Chat::getInstance()->setVisible(false);
        auto* const comic = parts::PopupComicReader::createTutorialComic();
        comic->closeCallback = [this](parts::PopupBase*) {
            parts::Chat::getInstance()->setVisible(true);
            confirmToStartProduce(false);
        };
        comic->open(this);
    });
    PopupFrame* const notice =
        parts::PopupUtil::showTextPopup(localized(Localized::CONFIRM), "「3분이면 안다! 수행 만화」\n 를 엽니다.", showComic);
    notice->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Ok);
}

void ProducePreparation::requestProduceStartApi(bool isAuto) {
    // Tests and sets in one step, so a second call returns here. The flag is cleared if the
    // request is given up, and stays set after success, as the scene is about to be left.
    if (std::exchange(_isRequesting, true)) return;
    parameter::ProduceParty party{_produceId, _step1->getProduceCharacter(), _step2->getCurrentDeck(), nullptr};
    for (const auto* const companion : party.deck) {
        // The first companion for whom a supporter is found decides. If the list was never opened,
        // there is no supporter.
        if (_characterSelect && !party.supporter) party.supporter = _characterSelect->findSupporter(companion);
    }
    // The id stays 0 without a ticket. An automatic start that finds none thus goes out as a
    // manual one, because setOut is told by the id and not by isAuto.
    if (isAuto && findTickets()) party.ticketId = findTickets()->master->itemId;
    // The local name hides the method, so the call inside needs this->.
    const auto setOut = whileAlive(this, [this, isAuto = party.ticketId != 0] { this->setOut(isAuto); });

    auto* const request = api::ProduceStart::create();
    // The party and the tutorial flag are copied, because the answer arrives after this method has
    // returned and perhaps after the scene has gone. The run is booked even then; setOut is the
    // part bound to the scene.
    request->_onSuccess = [party, isTutorial = _tutorialMask != nullptr, setOut](const std::string&, VariantValue& answer) {
        parameter::bookProduceStart(party, answer.asMap());
        if (isTutorial) TutorialProduceController::noteStart();
        setOut();
    };
    request->_onGivenUp = whileAlive(this, [this] { _isRequesting = false; });
    request->request(_produceId, party.mainCharacter, party.deck, party.ticketId);
}

void ProducePreparation::setOut(bool isAuto) {
    if (_tutorialMask) {
        // Touches are freed and the mask hidden, but the pointer is kept, as startProduce still
        // tells the tutorial by it.
        _tutorialMask->letAll();
        _tutorialMask->hide();
    }
    // A camera move from the last step would otherwise go on and override the pose set next.
    getCamera()->stopActions();
    setPose(getCamera(), SETTING_OUT_CAMERA);
    _step3->runAnimation("out");
    _layout->runAnimation("out");
    parts::playSound("se_3026");

    parameter::ProduceBase& cache = thisRun::base();
    // Hands the models already loaded to the run's cache. Hidden companions are left out, since
    // their slots hold no character to show.
    cache.addCharacterCache(_mainModel->getCharacter(), _mainModel);
    for (CharacterModel* const model : _companionModels) {
        if (model->isVisible()) cache.addCharacterCache(model->getCharacter(), model);
    }
    voice::play(produceVoice(2), _mainModel->getCharacter());
    _mainModel->equipBattleDefault();
    // The run starts from the callback of this animation, so the scene doesn't change before it
    // has played.
    _mainModel->animateBasic(parts::AnimBattleBuf, whileAlive(this, [this, isAuto] { startProduce(isAuto); }));
}

void ProducePreparation::startProduce(bool isAuto) {
    // In the tutorial, finish() takes over from here, so neither of the scene changes below is
    // made.
    if (_tutorialMask) return TutorialManager::getInstance()->finish();
    if (isAuto) return Manager::getInstance()->changeScene("AutoProduce");
    // Counts manual starts alone, since an automatic one has already left for its own scene.
    thisRun::whole().trackStartedProduce();
    ProduceSceneManager::getInstance()->startSection();
}

}  // namespace talvek::scene
