/*
 * Leads the player through the tutorial, one controller for each step. A controller's start()
 * changes to the scene of its step, and the callback given to that scene carries the tutorial on
 * when it ends. The produce step has states of its own, stored in the user's key-value store, and
 * goes through them with finish() followed by start(). The rune lesson has no scene here: it is
 * driven by a status in UserTutorial, which the queries and the request for the runes read and
 * move on.
 */
#include "app/scene/tutorial/TutorialControllers.h"

#include <memory>

#include "app/AppData.h"
#include "app/api/ApiUtil.h"
#include "app/api/tutorial/ApiTutorial.h"
#include "app/api/user/ApiUser.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ButtonSkip.h"
#include "app/parts/tutorial/PopupNameEntry.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneManager.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/Events.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/MovieSprite.h"

namespace talvek::scene {

namespace {

using parameter::user::UserTutorial;

constexpr auto OPENING_MOVIE = "movie/tutorial01.usm";
constexpr auto NAME_ENTRY_SCRIPT = "script/tutorial/tutorial_03.lua";
constexpr auto FIRST_PRODUCE_SCRIPT = "script/tutorial/tutorial_05.lua";
constexpr auto COMPANION_SCRIPT = "script/tutorial/tutorial_04.lua";
constexpr int COMPANION_SCRIPT_ID = 900000001;
// Progress is stored under this exact spelling. With another one setup() would not find it and
// would begin again at FIRST_STORY.
constexpr auto KEY_PRODUCE_STATE = "prodcueTutorialState";

// Compared with runeTutorialStatusType as numbers, 0 to 3, so neither the order nor the values may
// change.
enum RuneStatus { RUNE_UNSEEN, RUNE_NOT_BEGUN, RUNE_GIVEN, RUNE_DONE };

void dispatch(const char* event, void* data = nullptr) { Engine::getInstance()->dispatcher()->dispatch(event, data); }

// The movie runs on its side of the scene manager, for there is no scene before it to return to.
class TutorialOpeningScene : public Scene {
public:
    std::function<void()> onFinished;

    void onEnter() override {
        Scene::onEnter();
        // A scene can be entered more than once; the movie and its button are made the first time.
        if (_movie) return;
        _movie = MovieSprite::create(OPENING_MOVIE, false, 4);
        _movie->fillTo(this);
        // The callback is taken out before it is called, so a second report from the movie does
        // nothing.
        _movie->setFinishedCallback([this](MovieSprite*) { call(std::exchange(onFinished, nullptr)); });
        addChild(_movie);
        auto* const button = parts::ButtonSkip::create();
        if (!button) return;
        button->setDefaultPosition();
        // The movie rests while the player is being asked. Either answer resumes it, and a skip
        // then stops it.
        button->pressedCallback = [this](parts::ButtonSkip*) { _movie->pause(); };
        button->resultCallback = [this](parts::ButtonSkip*, bool isSkipped) {
            _movie->resume();
            // onFinished is not called from here; the movie's own finished callback remains the
            // one place that does.
            if (isSkipped) _movie->stop();
        };
        addChild(button);
    }

private:
    RefPtr<MovieSprite> _movie;
};

// Adds the fighters from the answer to the name registration to the player's own. Entries that
// cannot be converted are passed over.
void takeFirstFighters(const VariantMap& response) {
    for (const VariantValue& entry : response.at("battleCharacters").asVector()) {
        auto character = api::ApiUtil::convertToBattleCharacter(entry.asMap(), api::Owner::player());
        if (!character) continue;
        // Whatever skills the conversion has set are replaced by the default ones that the rules
        // list for the character.
        character->skills.clear();
        for (const auto* const row : rules().findDefaultSkillList(character->master->characterId))
            character->skills.push_back({rules().findSkill(row->skillId), row->skillLevel, row->slot});
        player().addBattleCharacter(std::move(character));
    }
}

void enterName(const std::function<void()>& advance) {
    // The name is already there if the step is repeated after a registration that succeeded. The
    // story then goes on without asking and without adding fighters.
    if (!player().name.empty()) return call(advance);
    askForPlayerName([advance](const VariantMap& response) {
        // The fighters are stored before the story advances, so what follows can count on them.
        takeFirstFighters(response);
        call(advance);
    });
}

void showCompanionMessage() {
    auto* const mask = parts::TutorialMask::create();
    // Without a mask there is nothing to tap, so the event is sent at once; otherwise the story
    // would wait for it in vain.
    if (!mask) return dispatch(event::STORY_TAPPED);
    Engine::getInstance()->runningScene()->addChild(mask);
    const char* const companion = localized(Localized::PRODUCE_CHARACTER);
    mask->showTextBox(
        format("오옷!\n동료로 설정한 %s의\n스토리가 깨어난 것 같다!", companion),
        [mask] {
            mask->removeFromParent();
            dispatch(event::STORY_TAPPED);
        },
        0);
}

// Null when nobody is signed in.
UserTutorial* userTutorial() { return player().auth.userId > 0 ? player().getUserTutorial(player().auth.userId) : nullptr; }

}  // namespace

// Asks until a name is registered: onRegistered is called after a success, and a request that was
// given up opens the popup again. The callback is copied into each closure, because the popup and
// the request outlast this call.
void askForPlayerName(const std::function<void(const VariantMap& answer)>& onRegistered) {
    const auto registerName = [onRegistered](const std::string& name) {
        api::User* const request = api::User::create();
        request->_onSuccess = [name, onRegistered](const std::string&, VariantValue& response) {
            // Set before the callback runs, so that the code behind it already sees the new name.
            player().name = name;
            call(onRegistered, response.asMap());
        };
        // Tied to the scene that is running when the name is sent, so the popup does not come back
        // over a different one.
        request->_onGivenUp =
            whileAlive(Engine::getInstance()->runningScene(), [onRegistered] { askForPlayerName(onRegistered); });
        request->registerName(name);
    };
    if (auto* const popup = parts::PopupNameEntry::create(registerName)) popup->open();
}

void TutorialOpeningController::start() {
    Audio::getInstance()->stopBGM(0);
    auto* const scene = make<TutorialOpeningScene>();
    // Handed over before the scene is put on stage, where onEnter() starts the movie.
    scene->onFinished = _onFinish;
    Engine::getInstance()->replace(scene);
}

// The script stops at its name entry and calls enterName(), which gets the function that lets the
// story go on. The end of the script finishes the step through the manager.
void TutorialNameEntryController::start() {
    auto* const argument = createArgument<NovelArgument>();
    argument->showSkip = argument->showChat = false;
    argument->scriptPath = NAME_ENTRY_SCRIPT;
    argument->finishCallback = [] { TutorialManager::getInstance()->finish(); };
    argument->nameEntryCallback = enterName;
    Manager::getInstance()->changeScene(
        "Novel",
        [] {
            bool isAuto = false;
            // The listeners receive the address of a local variable, which is valid just for the
            // length of this call, so they have to read it at once and not keep it.
            dispatch(event::AUTO_SWITCHED, &isAuto);
        },
        argument);
}

// Builds a list with a single gacha by hand instead of looking one up in the rules. What is not
// set here keeps its default, the price of the button among it.
parameter::master::RareGacha::List TutorialGachaController::createGachaTopParam() {
    using namespace parameter::master;
    constexpr int FEATURED_CHARACTER = 100101, BUTTON_ID = 4, LAST_ID = 0xFFFFF;
    auto gacha = std::make_shared<RareGacha>();
    gacha->gachaType = GachaType::TUTORIAL;
    gacha->internalId = gacha->displayId = LAST_ID;
    gacha->bannerImagePath = gacha->detailImagePath = "2d/home/gacha/gacha_text_tab_tutorial.png";
    gacha->recommends = {{FEATURED_CHARACTER, 0, "2d/character/ch001001/ch001001_gacha_detail_img.png"}};
    // A reference into the vector: a further button added before these lines are done could leave
    // it dangling.
    RareGacha::Button& button = gacha->buttons.emplace_back();
    button.buttonDisplayId = BUTTON_ID;
    button.priceType = PriceType::GEM;
    return {gacha};
}

void TutorialGachaController::start() { changeToHome(HomeArgument::PRODUCE); }

void TutorialHomeController::start() { changeToHome(_page); }

void TutorialProducePreaparationController::start() {
    Manager::getInstance()->changeScene("ProducePreparation", createArgument<ProducePreparationArgument>(),
                                        Manager::PRODUCE_PREPARATION);
}

// --- The produce run.

void TutorialProduceController::noteStart() {
    AppData::getUserKVS()->setIntegerForKey(KEY_PRODUCE_STATE, FIRST_STORY);
    TutorialManager::getInstance()->save(TutorialManager::PRODUCE);
}

void TutorialProduceController::setup() {
    // Not just a question: it also loads the saved run. The stored state counts only if that
    // succeeds, since a later state makes no sense without its run; otherwise the tutorial begins
    // at FIRST_STORY.
    const bool isSaved = thisRun::localSave().hasSaveDataFile() && thisRun::whole().loadFromSaveData();
    _produceTutorialState = isSaved ? AppData::getUserKVS()->getIntegerForKey(KEY_PRODUCE_STATE, FIRST_STORY) : FIRST_STORY;
}

// Opens the scene for the current state. Without a run under way it leads on to the quest if the
// player has completed a run before, else back to the preparation. The comparison with COMPLETION
// relies on the order of the states: those below it that are no story are trainings, and one above
// it opens nothing.
void TutorialProduceController::start() {
    if (!thisRun::isUnderWay()) {
        const bool hasFinishedOne = player().state.totalProduceCompleteCount > 0;
        return TutorialManager::getInstance()->change(hasFinishedOne ? TutorialManager::GO_TO_QUEST
                                                                     : TutorialManager::PRODUCE_PREPARATION);
    }
    if (_produceTutorialState == FIRST_STORY || _produceTutorialState == COMPANION_STORY)
        changeNovelScene();
    else if (_produceTutorialState < COMPLETION)
        changeTrainingScene();
    else if (_produceTutorialState == COMPLETION)
        changeCompleteScene();
}

// Stores the following state before moving on, so a restart resumes there. At COMPLETION the
// stored value becomes COMPLETION + 1 while the member stays, and _onFinish ends the step. The
// next scene is not opened here; the caller has to call start() for that.
void TutorialProduceController::finish() {
    AppData::getUserKVS()->setIntegerForKey(KEY_PRODUCE_STATE, _produceTutorialState + 1);
    if (_produceTutorialState == COMPLETION)
        call(_onFinish);
    else
        ++_produceTutorialState;
}

// Serves both stories. Each moves the turn on first; the companion's has its own script and script
// id, and a message shown over the scene.
void TutorialProduceController::changeNovelScene() {
    thisRun::whole().progressTurn();
    auto* const argument = createArgument<ProduceNovelArgument>();
    argument->scriptPath = FIRST_PRODUCE_SCRIPT;
    if (_produceTutorialState == COMPANION_STORY) {
        thisRun::script().setTutorialScriptData(COMPANION_SCRIPT_ID);
        argument->scriptPath = COMPANION_SCRIPT;
        argument->messageCallback = showCompanionMessage;
    }
    // The controller is looked up when the story ends and not captured, because it may be gone by
    // then. finish() has to come before start(), or the same story would open again.
    argument->finishCallback = [] {
        if (auto* const controller = TutorialManager::getInstance()->getProduceTutorialController()) {
            controller->finish();
            controller->start();
        }
    };
    Manager::getInstance()->changeScene("ProduceNovel", argument);
}

void TutorialProduceController::changeTrainingScene() {
    // The turn moves on before readyAction() prepares the action, so that the action belongs to
    // the new turn.
    if (_produceTutorialState == SECOND_TRAINING) thisRun::whole().progressTurn();
    if (_produceTutorialState == FIRST_TRAINING || _produceTutorialState == SECOND_TRAINING) thisRun::whole().readyAction();
    thisRun::localSave().save(parameter::user::SavePhase::BeforeAction);
    Manager::getInstance()->changeScene("ProduceHome", createArgument<ProduceHomeArgument>());
}

// Uses the same scene as the trainings; the mode alone tells it to show the completion.
void TutorialProduceController::changeCompleteScene() {
    auto* const argument = createArgument<ProduceHomeArgument>();
    argument->mode = ProduceHomeArgument::COMPLETION;
    Manager::getInstance()->changeScene("ProduceHome", argument);
}

// --- Runes.

bool TutorialRuneController::isTutorialEnded() {
    const UserTutorial* const tutorial = userTutorial();
    return !tutorial || tutorial->runeTutorialStatusType == RUNE_NOT_BEGUN || tutorial->runeTutorialStatusType == RUNE_DONE;
}

// Tells whether the rune lesson is due, but it may also change the status, so it cannot be called
// freely. The first call after the runes were given turns RUNE_GIVEN into RUNE_DONE and returns
// false, as do the calls after it.
bool TutorialRuneController::isRuneTutorial() {
    UserTutorial* const tutorial = userTutorial();
    if (!tutorial || tutorial->runeTutorialStatusType == RUNE_DONE) return false;
    if (tutorial->runeTutorialStatusType == RUNE_GIVEN) {
        tutorial->runeTutorialStatusType = RUNE_DONE;
        player().setUserTutorial(tutorial);
        return false;
    }
    const int areaId = rules().getConfigValue(parameter::master::Config::Type::RUNE_AREA).asInt();
    // The lesson is due once no stage of the rune area is left uncleared at normal difficulty.
    return player().getNumberOfUnclearedStages(areaId, parameter::DifficultyType::NORMAL) == 0;
}

// In Korean the particle after a word can depend on its last sound. The first two texts have such
// particles behind an inserted word and go through sentence(); the one in the third does not vary,
// so format() is enough. An index outside 0 to 2 trips the assertion and gives an empty text.
std::string TutorialRuneController::getTutorialText(int index) {
    const char* const rune = localized(Localized::RUNE);
    const char* const fighter = localized(Localized::BATTLE_CHARACTER);
    switch (index) {
        case 0: return sentence("%s이 마침내 해방됐다!", rune);
        case 1: return sentence("%s은 %s에 장착하면 그 캐릭터보다 한층 더 강해진다.", rune, fighter);
        case 2: return format("좋아, 이 %s에 장착해 보자!", fighter);
        default: (void)ASSERTED(index >= 0 && index <= 2); return "";
    }
}

// Asks the server for the runes, stores them with the player and hands their ids to the callback.
// The callback is required, and it is not called when the request fails.
void TutorialRuneController::getTutorialRune(const std::function<void(const std::vector<int64_t>&)>& callback) {
    if (!ASSERTED(callback)) return;
    auto* const request = api::TutorialRune::create();
    // The lesson counts as begun. After a refusal it comes again, unless a lost answer may have brought the runes.
    request->_onFailure = [request](const std::string&, VariantValue&, int) {
        // The flag is copied at the time of the failure. If it is false the status goes back to
        // RUNE_NOT_BEGUN; if it is true the status stays, so runes that may have been granted are
        // not asked for as if nothing had happened.
        request->_onGivenUp = [mayBeGiven = request->_isFateUnknown] {
            UserTutorial* const tutorial = userTutorial();
            if (tutorial && !mayBeGiven) tutorial->runeTutorialStatusType = RUNE_NOT_BEGUN;
        };
    };
    request->request([callback](api::TutorialRune::CallbackData&& gift) {
        player().updatePrice(parameter::master::PriceType::COIN, gift.coin);
        std::vector<int64_t> ids;
        for (auto& given : gift.runes) {
            const std::shared_ptr<parameter::user::Rune> rune = std::move(given);
            // The id is noted for the callback before the rune goes into the player's store.
            ids.push_back(rune->userRuneId);
            player().runes.addRune(rune);
        }
        if (UserTutorial* const tutorial = userTutorial()) {
            tutorial->runeTutorialStatusType = RUNE_GIVEN;
            player().setUserTutorial(tutorial);
        }
        // Comes last, so that the callback already finds the coins, the runes and the status
        // RUNE_GIVEN in place.
        callback(ids);
    });
}

}  // namespace talvek::scene
