/*
 * Leads a new player through the tutorial as a chain of numbered sections, and keeps the states of
 * a few features that are taught on their own. The section number is saved, so a restart resumes
 * there. Moving on saves the new number and raises a flag, and the update that start schedules
 * then runs the section. A section ends through a callback from sectionEnd, which goes on by one,
 * or is tried again through sectionRepeat. Some sections keep a controller, which screens end
 * through finish. The free functions at the end answer requests from the same state.
 */
#include "app/scene/tutorial/TutorialManager.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/api/ApiSession.h"
#include "app/api/pvp/ApiPvp.h"
#include "app/api/tutorial/ApiTutorial.h"
#include "app/api/user/ApiUser.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/SortAlgorithm.h"
#include "app/parts/TipsLoading.h"
#include "app/parts/download/DownloadGauge.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/quest/QuestBattle.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/tutorial/TutorialControllers.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scheduler.h"
#include "engine/text/Label.h"
#include "lib/AssetBundle/AssetBundle.h"
#include "lib/Audio.h"
#include "lib/Localized.h"
#include "lib/MovieSprite.h"
#include "lib/adware/Fox.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/LabelUtil.h"
#include "lib/platform/Notification.h"
#include "lib/platform/StoreManager.h"

namespace talvek::scene {

namespace {

using parameter::user::BattleCharacter;
using parameter::user::UserTutorial;

// Holds the plain number of the section. Whoever inserts or renumbers sections also changes where
// players with a saved number go on.
constexpr auto KEY = "TutorialManager::KEY";
constexpr auto KEY_UPDATE = "TutorialManager::update(float dt)";
constexpr auto KEY_NOTIFICATION_INITIALIZED = "NOTIFICATION_INITIALIZE_ENABLED";
constexpr auto KEY_REPEAT = "TutorialManager::sectionRepeat";
constexpr auto KEY_TINY_GAUGE = "TinyDownloadGauge.ccbi";
constexpr auto FIRST_STORY_SCRIPT = "script/tutorial/tutorial_01.lua";
constexpr auto LAST_PRODUCE_SCRIPT = "script/tutorial/tutorial_07.lua";
constexpr auto MOVIE_NOTICE_LAYOUT = "ccbi/parts/common/MovieNotice.ccbi";
constexpr auto OPENING_MOVIE = "movie/opening.usm";
constexpr int GUIDE_CHARACTER = 200401, GUIDE_EXPRESSION = 5, GUIDE_EMOTION = 7;
constexpr int FINISH_EVENT = 9075;
constexpr auto FINISH_EVENT_NAME = "TutorialFinish";
constexpr int QUEST_AREA = 101;
constexpr size_t DECK_SIZE = 4;

// Compared with the status fields of UserTutorial. A value of 2 is neither: the produce and battle
// checks below take it as seen, the defense deck check as not yet done.
enum FeatureStatus { FEATURE_UNSEEN = 1, FEATURE_DONE = 3 };

// May be null; startQuest takes that as a stage with nothing left to do.
const parameter::master::QuestStage* questStage(int stageId) {
    return rules().findQuestStage(QUEST_AREA, parameter::DifficultyType::NORMAL, stageId);
}

// Null before the first sign-in.
UserTutorial* userTutorial() { return player().getUserTutorial(player().auth.userId); }

// The player need not know, and the tutorial goes on at once.
void notifyTutorialPoint(TutorialManager::TutorialPoint point) {
    // Nobody waits for the answer. A failure only sets the request's own flag, and the point is
    // not sent again from here.
    auto* const request = api::TutorialUpdate::create();
    request->enabledTouchGuard(false);
    request->_onFailure = [request](const std::string&, VariantValue&, int) { request->_skipErrorHandler = true; };
    request->request(point);
}

void reportFinish() {
    Notification::Remote::trackEvent(FINISH_EVENT_NAME);
    Fox::trackEvent(FINISH_EVENT, FINISH_EVENT_NAME);
}

// The strongest four, none twice.
std::vector<BattleCharacter*> chooseDefenders() {
    using parameter::user::BattleCharacterSortOrder;
    // Plain pointers to characters that the player data owns, so the result is only good as long
    // as those characters stay there.
    std::vector<BattleCharacter*> all;
    for (const auto& character : player().battleCharacters) all.push_back(character.get());
    parameter::user::SortAlgorithm::sortBattleCharacter(
        all, {BattleCharacterSortOrder::Point, BattleCharacterSortOrder::Training, BattleCharacterSortOrder::Character},
        parameter::user::SortDir::Descending);
    std::vector<BattleCharacter*> chosen;
    for (BattleCharacter* const character : all) {
        // Two characters with the same master count as double, and the one sorted first stays.
        // Masters A, A, B, C, D in sorted order give A, B, C, D.
        const bool isDouble = std::any_of(chosen.begin(), chosen.end(),
                                          [character](const auto* other) { return other->master == character->master; });
        if (!isDouble && chosen.size() < DECK_SIZE) chosen.push_back(character);
    }
    // The loop stops adding at four, so this can only lengthen the list. With masters A, A, B it
    // gives A, B, null, null, and whoever uses the deck must expect null places.
    chosen.resize(DECK_SIZE);
    return chosen;
}

// The movie's announcement; a touch plays it, and the end of the movie ends the section.
class MovieNoticeScene : public Scene {
public:
    void onEnter() override {
        Scene::onEnter();
        _layout = BuilderNode::createFromFile(MOVIE_NOTICE_LAYOUT);
        // Without the layout the scene still works: the touch listener below belongs to the scene
        // itself and starts the movie all the same.
        if (_layout) {
            addChild(_layout);
            showGuide(_layout->getVariableAs<parts::CharacterAnimation*>("_character"));
            if (auto* const text = _layout->getVariableAs<Label*>("text"))
                LabelUtil::setColoringStringDirect(text, std::string(text->getString()), Color3B::BLACK);
        }
        TouchListener* const listener = TouchListener::create();
        // Claims the touch; otherwise onTouchEnded would not be called for it.
        listener->onTouchBegan = [](Touch*, Event*) { return true; };
        listener->onTouchEnded = [this, listener](Touch*, Event*) {
            // Switched off before the movie starts, so a second touch cannot start another one
            // over it.
            listener->setEnabled(false);
            play();
        };
        Engine::getInstance()->dispatcher()->add(listener, this);
    }

private:
    static void showGuide(parts::CharacterAnimation* guide) {
        if (!guide) return;
        guide->setCharacter(GUIDE_CHARACTER, GUIDE_EXPRESSION);
        guide->setEmotion(parts::CharacterAnimation::EmotionType(GUIDE_EMOTION));
        guide->runEmotion();
    }

    // On its side, since it is wider than high.
    void play() {
        if (_layout) _layout->removeFromParent();
        _movie = MovieSprite::create(OPENING_MOVIE, false, 1);
        // The movie has its own sound, so it takes over the volume set for the background music,
        // which startMovieNotice has stopped.
        _movie->setVolume(Audio::getInstance()->getBgmVolume());
        _movie->setContentSize({568, 320});
        _movie->setPosition(Vec2(getContentSize()) / 2);
        // Turned by 90 degrees about its middle, the 568 by 320 picture covers an area 320 wide
        // and 568 high.
        _movie->setRotation(90);
        _movie->setTouchedCallback([this](MovieSprite*) { askToSkip(); });
        _movie->setFinishedCallback([this](MovieSprite* movie) {
            // The member _movie still holds a reference, so the sprite outlives its removal inside
            // its own callback.
            movie->removeFromParent();
            // The end is reported after a short delay and not from within the movie's callback. It
            // reaches the plain controller that startMovieNotice has set, and through it
            // sectionEnd.
            scheduleOnce([](float) { TutorialManager::getInstance()->finish(); }, "TUTORIAL_MOVIE", 1);
        });
        addChild(_movie);
    }

    void askToSkip() {
        const auto skip = [this](parts::PopupFrame* pressed) {
            _movie->stop();
            pressed->close();
        };
        auto* const popup = parts::PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "영상을 스킵합니까?", skip);
        if (!popup) return;
        // Turned like the movie, so that the question reads the same way up as the picture behind
        // it.
        popup->layout()->setRotation(_movie->getRotation());
        popup->hideBgAnimation();
    }

    RefPtr<BuilderNode> _layout;
    RefPtr<MovieSprite> _movie;
};

Singleton<TutorialManager> theTutorialManager;

}  // namespace

TutorialManager* TutorialManager::getInstance() { return theTutorialManager.get(); }

void TutorialManager::destroyInstance() { theTutorialManager.destroy(); }

// The saved section is read here already, so questions about the state of the tutorial have an
// answer before start is called. A player without a saved number is at the opening.
TutorialManager::TutorialManager() : _section(AppData::getUserKVS()->getIntegerForKey(KEY, OPENING)) {}

// The scheduled update holds a plain pointer to this object and must not outlive it.
TutorialManager::~TutorialManager() { Engine::getInstance()->scheduler()->unscheduleAll(static_cast<void*>(this)); }

// Leaves _section as it is, so a number saved on its own takes effect with the next start and does
// not disturb the section that is running.
void TutorialManager::save(int section) { AppData::getUserKVS()->setIntegerForKey(KEY, section); }

void TutorialManager::start() {
    // Other screens save where a restart goes on.
    _section = AppData::getUserKVS()->getIntegerForKey(KEY, OPENING);
    _isPending = true;
    Engine::getInstance()->scheduler()->schedule([this](float) { update(); }, static_cast<void*>(this), KEY_UPDATE);
}

// Saves before the section runs, so a restart in the middle of it begins that same section again.
// Nothing is run from here: the caller is often a callback of the present controller, which must
// not be replaced while its finish is still at work. Until start has scheduled the update, the
// change only waits.
void TutorialManager::change(int section) {
    save(section);
    _section = section;
    _isPending = true;
}

void TutorialManager::finish() {
    // Sections without a controller of their own leave the former one in place. Its callback
    // belongs to an earlier section, so a call at such a time changes nothing.
    if (_controller) _controller->finish();
}

void TutorialManager::update() {
    // The flag is lowered before the section runs, because a section may call change itself. A
    // first quest that is already cleared raises the flag again within run, and the next update
    // goes on with the map; lowering it afterwards would lose that.
    if (std::exchange(_isPending, false)) run(_section);
}

std::function<void()> TutorialManager::sectionEnd(std::function<void()> before) {
    // Remembers the section in which the callback was made, so make it while that section is the
    // present one. If section 5 ends twice, the first call moves to 6, and the second finds 6
    // instead of 5 and does nothing.
    return [this, before = std::move(before), section = _section] {
        if (_section != section) return;
        // Runs while the old section is still the saved one. What the next section needs, such as
        // the main asset bundle, is therefore there before it begins.
        call(before);
        // Relies on the sections having consecutive values in the order of play.
        change(section + 1);
    };
}

std::function<void()> TutorialManager::sectionRepeat() {
    Scene* const scene = Engine::getInstance()->runningScene();
    // Bound to the scene that runs when the callback is made. Once another scene has taken over, a
    // late failure must not throw the player back.
    return whileAlive(scene, [this, scene, section = _section] {
        // In the next frame, since a section may fail as soon as it begins.
        const auto repeat = [this, section](float) {
            // Asked again in the later frame, since the section may have ended or the scene may be
            // on its way out by then. Changing to the same number runs the section afresh.
            if (_section == section && !Manager::getInstance()->isLeaving()) change(section);
        };
        if (scene->isOnStage()) scene->scheduleOnce(repeat, KEY_REPEAT, 0);
    });
}

void TutorialManager::control(std::unique_ptr<TutorialController> controller) {
    controller->_onFinish = sectionEnd();
    // Keeps the former controller until this method returns, so it is destroyed only when
    // _controller already holds the new one.
    const auto last = std::exchange(_controller, std::move(controller));
}

void TutorialManager::run(int section) {
    const auto start = [this](auto controller) {
        // Taken before the move, which leaves the unique pointer empty. The controller is stored
        // before it starts, so a screen that calls finish early already reaches the right one.
        auto* const started = controller.get();
        control(std::move(controller));
        started->start();
    };
    // A number without a case starts nothing, and the present screen stays.
    switch (section) {
        case OPENING:
            control(std::make_unique<TutorialOpeningController>());
            // Replaces the plain end that control has set, and has to do so before the start. That
            // is why this section does not use the helper above.
            _controller->_onFinish = sectionEnd([] {
                Notification::Remote::trackEvent("TutorialBegin");
                notifyTutorialPoint(OPENING_SEEN);
            });
            return _controller->start();
        case FIRST_STORY: return startStory();
        case MAIN_ASSETS: return startAssets();
        case FIRST_BATTLE: return startBattle();
        // The gauge is asked for again because a restart may begin right here. Coming from the
        // battle it is already there, and the call returns at once.
        case NAME_ENTRY: start(std::make_unique<TutorialNameEntryController>()); return showTinyDownloadGauge();
        case DEVICE: return initializeDevice();
        case GACHA:
            // Filled before the controller starts, so the list is ready when the page opens.
            _tutorialGachaList = TutorialGachaController::createGachaTopParam();
            return start(std::make_unique<TutorialGachaController>());
        case GO_TO_PRODUCE: return start(std::make_unique<TutorialHomeController>(HomeArgument::GACHA));
        case PRODUCE_PREPARATION: return start(std::make_unique<TutorialProducePreaparationController>());
        case PRODUCE: return startProduce();
        case GO_TO_QUEST: return start(std::make_unique<TutorialHomeController>(HomeArgument::BATTLE));
        case FIRST_QUEST: return startQuest(1);
        case QUEST_MAP: return startQuestMap(2);
        case SECOND_QUEST: return startQuest(2);
        case MOVIE: return startMovieNotice();
        case HOME_BEFORE: return prepareHome();
        case FINISHED: return finishTutorial();
    }
}

void TutorialManager::awaitAssets(const std::function<void()>& callback) {
    AssetBundle* const bundle = appData().getAssetBundle();
    // With nothing to load the callback runs before this method returns. Callers pass a
    // sectionEnd, which only marks the next section, so they can still finish their own work.
    if (!bundle) return callback();
    if (Scene* const waiting = parts::TipsLoading::createAssetDownloadScene(bundle, callback))
        Engine::getInstance()->replace(waiting);
}

void TutorialManager::showTinyDownloadGauge() {
    if (_tinyDownloadGauge || !appData().getAssetBundle()) return;
    auto* const gauge = parts::TinyDownloadGauge::create();
    if (!gauge) return;
    const Size window = Engine::getInstance()->windowSize(), size = gauge->getContentSize();
    // Half its own size in from the far end of each axis: a gauge of 100 by 20 in a window of 320
    // by 568 goes to 270, 548 + 10 = 558.
    gauge->setPosition(window.width - size.width / 2, window.height - size.height / 2);
    // Hung on the notification node instead of a scene, since the battle and the name entry share
    // one gauge.
    Engine::getInstance()->notificationNode()->addChild(gauge);
    _tinyDownloadGauge = gauge;
    gauge->schedule(
        [gauge](float) {
            // The bundle is looked up on each call and never kept, because it can be gone by the
            // next one; then the gauge removes itself.
            if (const AssetBundle* const bundle = appData().getAssetBundle())
                gauge->set(bundle->getProgressRate());
            else
                gauge->removeFromParent();
        },
        KEY_TINY_GAUGE);
}

void TutorialManager::hideTinyDownloadGauge() {
    if (_tinyDownloadGauge) _tinyDownloadGauge->removeFromParent();
}

void TutorialManager::startStory() {
    auto* const argument = createArgument<NovelArgument>();
    argument->showSkip = argument->showChat = false;
    argument->scriptPath = FIRST_STORY_SCRIPT;
    argument->finishCallback = sectionEnd();
    Manager::getInstance()->changeScene("Novel", argument);
}

// The small assets have to be there before the main ones begin to arrive, while the player goes on.
void TutorialManager::startAssets() {
    // Waits for the bundle that is loading now, and only then creates the main one. The player
    // does not wait for that until initializeDevice.
    awaitAssets(sectionEnd([] {
        appData().createAssetBundle(AppData::ASSET_BUNDLE_DL_PATH_MAIN, AppData::ASSET_BUNDLE_MANAGE_FILE_PATH, "", nullptr,
                                    false);
    }));
}

void TutorialManager::startBattle() {
    auto* const argument = createArgument<BattleTutorialArgument>();
    argument->finishCallback = sectionEnd([] { notifyTutorialPoint(BATTLE_FOUGHT); });
    Manager::getInstance()->changeScene("BattleTutorial", argument, Manager::FADE_WHITE);
    showTinyDownloadGauge();
}

void TutorialManager::initializeNotifications() {
    UserDefaults& settings = *AppData::getKVS();
    // Only the first time is the device's own setting taken over. Later runs leave alone what the
    // player may have chosen since, but the device data is sent each time.
    if (!settings.getBoolForKey(KEY_NOTIFICATION_INITIALIZED)) {
        Notification::enabled(Notification::isDeviceEnabled());
        settings.setBoolForKey(KEY_NOTIFICATION_INITIALIZED, true);
    }
    api::User::create()->deviceUpdate();
}

void TutorialManager::initializeDevice() {
    initializeNotifications();
    awaitAssets(sectionEnd());
    hideTinyDownloadGauge();
}

void TutorialManager::startProduce() {
    auto controller = std::make_unique<TutorialProduceController>();
    auto* const produce = controller.get();
    control(std::move(controller));
    // The controller's end does not yet end the section: it opens one more story, and only the end
    // of that moves on. Until then the saved section is still PRODUCE, so a restart comes back
    // here.
    produce->_onFinish = [end = sectionEnd()] {
        auto* const argument = createArgument<NovelArgument>();
        argument->showChat = false;
        argument->scriptPath = LAST_PRODUCE_SCRIPT;
        argument->finishCallback = end;
        Manager::getInstance()->changeScene("Novel", argument, Manager::REPLACE);
    };
    // Has to come before start, which begins with the step that setup has found.
    produce->setup();
    produce->start();
}

TutorialProduceController* TutorialManager::getProduceTutorialController() const {
    // Null when there is no controller or one of another kind, so callers have to check.
    return dynamic_cast<TutorialProduceController*>(_controller.get());
}

void TutorialManager::startQuest(int stageId) {
    const auto* const stage = questStage(stageId);
    // A missing stage and a cleared one are both passed over, so a restart after the victory does
    // not demand the same battle again.
    const bool isCleared = !stage || player().findQuestStage(stage);
    if (isCleared) return change(_section + 1);
    // Set before the battle starts, so that finish ends this section. Its callback is the only way
    // on from here, as the quest itself is given just one for errors.
    control(std::make_unique<TutorialController>());
    auto* const quest = parts::QuestBattle::create();
    quest->stage = stage;
    for (const auto& fighter : player().battleCharacters) quest->party.push_back(fighter.get());
    // As the preparation has shown them: the one he raised leads.
    const auto leader = std::find(quest->party.begin(), quest->party.end(), player().getBattleLeader());
    // Brings the leader to the front and keeps the order of the others: A, B, C, D with leader C
    // becomes C, A, B, D. If he is not in the party, the order stays.
    if (leader != quest->party.end()) std::rotate(quest->party.begin(), leader, leader + 1);
    quest->errorCallback = [again = sectionRepeat()](int) { again(); };
    quest->start();
}

void TutorialManager::startQuestMap(int stageId) {
    control(std::make_unique<TutorialController>());
    auto* const argument = createArgument<QuestTopArgument>();
    argument->mode = QuestTopArgument::STAGE;
    argument->area = rules().findQuestArea(QUEST_AREA);
    argument->stage = questStage(stageId);
    Manager::getInstance()->changeScene("QuestTop", argument);
}

void TutorialManager::startMovieNotice() {
    control(std::make_unique<TutorialController>());
    Audio::getInstance()->stopBGM(0);
    Engine::getInstance()->replace(make<MovieNoticeScene>());
}

void TutorialManager::prepareHome() {
    auto* const request = api::HomeBefore::create();
    request->_onGivenUp = sectionRepeat();
    // The success counts only while the present scene lives, as does the repeat after giving up.
    request->request(whileAlive(Engine::getInstance()->runningScene(), sectionEnd()));
}

void TutorialManager::finishTutorial() {
    // From now on he can buy.
    StoreManager* const store = StoreManager::getInstance();
    store->signIn(player().auth.userId);
    // Signed in first, so that receipts left from earlier purchases are sent for this user.
    store->resume([store](bool hasReceipts) {
        if (hasReceipts) store->sendReceiptAll();
    });
    // No section follows, so this controller gets no end callback and is not stored. It is gone
    // after this statement, and its start must leave nothing behind that refers to it.
    TutorialHomeController(HomeArgument::PRODUCE).start();
    reportFinish();
}

void TutorialManager::skip(const std::function<void()>& onSkipped, const std::function<void()>& onGivenUp) {
    // Neither callback is called in this case.
    if (isTutorialFinished()) return;
    const auto send = [this, onSkipped, onGivenUp] {
        auto* const request = api::TutorialSkip::create();
        request->_onSuccess = [this, onSkipped](const std::string&, VariantValue&) {
            save(FINISHED);
            // Set without raising the flag, so finishTutorial does not run; the finish is reported
            // here and onSkipped decides where to go. Callbacks of the section that was left find
            // another number and do nothing.
            _section = FINISHED;
            reportFinish();
            call(onSkipped);
        };
        request->_onGivenUp = onGivenUp;
        request->request();
    };
    // At a second try the server has it already.
    if (!player().name.empty()) return send();
    askForPlayerName([send](const VariantMap&) { send(); });
}

void TutorialManager::inherit() {
    // The title leads on: the home would still be that of the account which is left.
    change(FINISHED);
    // Lowers the flag that change has just raised, before an update can see it. So finishTutorial
    // neither opens the home nor reports a finish for an account that is merely taken over.
    _isPending = false;
    AppData::getUserKVS()->setBoolForKey(KEY_TUTORIAL_STORY_MISSION, true);
}

// Raises no flag, so the opening begins with the next start and not at once. The notification
// setting is kept, as it is stored apart from the user's values.
void TutorialManager::reset() {
    save(OPENING);
    _section = OPENING;
    _produceLevelUpTutorialState = LEVEL_UP_NONE;
    _pvpBattleTutorialState = PVP_UNKNOWN;
    _isDefenseDeckSet = false;
    AppData::getUserKVS()->setBoolForKey(KEY_TUTORIAL_STORY_MISSION, false);
}

// --- Single features.

bool TutorialManager::isEndedProduceLevelUpTutorial() const {
    // A tutorial that was never begun counts as ended too, so nothing is held back for its sake.
    return _produceLevelUpTutorialState == LEVEL_UP_NONE || _produceLevelUpTutorialState == LEVEL_UP_ENDED;
}

// More than a question: if the user data no longer says unseen, a level-up tutorial still under
// way is closed here. Without user data the answer is true.
bool TutorialManager::isShownProduceLevelUpTutorial() {
    const UserTutorial* const tutorial = userTutorial();
    if (tutorial && tutorial->produceCharacterTutorialStatusType == FEATURE_UNSEEN) return false;
    if (!isEndedProduceLevelUpTutorial()) _produceLevelUpTutorialState = LEVEL_UP_ENDED;
    return true;
}

bool TutorialManager::isEndedPvpBattleTutorial() {
    const UserTutorial* const tutorial = userTutorial();
    // A running battle tutorial goes before the user data: even with status 3 the answer is false
    // until the state changes. Otherwise the check below would close it midway.
    if (_pvpBattleTutorialState == PVP_RUNNING) return false;
    if (tutorial && tutorial->pvpBattleTutorialStatusType == FEATURE_UNSEEN) return false;
    _pvpBattleTutorialState = PVP_ENDED;
    return true;
}

bool TutorialManager::isEndedPvpDefenseDeckTutorial() const {
    const UserTutorial* const tutorial = userTutorial();
    // The local flag bridges the time until the answer of the server has updated the user data.
    return _isDefenseDeckSet || (tutorial && tutorial->pvpDeckTutorialStatusType == FEATURE_DONE);
}

void TutorialManager::updateInitPvpDefenseDeck() {
    const auto deck = chooseDefenders();
    const auto decks = appData().loadPvpDeckList();
    const auto isEmpty = [](const auto& each) {
        return std::all_of(each.begin(), each.end(), [](const auto* character) { return !character; });
    };
    const auto place = std::find_if(decks.begin(), decks.end(), isEmpty);
    // Takes the first deck without a character, or else overwrites the last one. With three decks
    // in use the search ends at 3, and the smaller of 3 and 2 gives index 2.
    appData().setPvpDefenseDeck(deck, int(std::min<size_t>(place - decks.begin(), decks.size() - 1)));
    appData().savePvpDeckList();

    auto* const request = api::PvpDeckUpdate::create();
    request->_onSuccess = [](const std::string&, VariantValue&) {
        // Looked up anew, since the user data may have changed while the request was under way.
        if (UserTutorial* const tutorial = userTutorial()) tutorial->pvpDeckTutorialStatusType = FEATURE_DONE;
    };
    request->request(deck);
    // Set without waiting for the answer, so the deck is not chosen a second time meanwhile.
    _isDefenseDeckSet = true;
}

// Also true after the main tutorial, as long as the mask guides the player through a single
// feature.
bool TutorialManager::isSomethingTutorialState() { return !isTutorialFinished() || parts::TutorialMask::isGuiding(); }

}  // namespace talvek::scene

// --- For requests.

namespace talvek::api {

using scene::TutorialManager;

bool isTutorialFinished() { return TutorialManager::getInstance()->isTutorialFinished(); }
// True for the whole section, including the story that follows the run.
bool isProduceTutorial() { return TutorialManager::getInstance()->isEqual(TutorialManager::PRODUCE); }
bool isEndedProduceLevelUpTutorial() { return TutorialManager::getInstance()->isEndedProduceLevelUpTutorial(); }
void endProduceLevelUpTutorial() {
    TutorialManager::getInstance()->_produceLevelUpTutorialState = TutorialManager::LEVEL_UP_ENDED;
}
bool isEndedPvpBattleTutorial() { return TutorialManager::getInstance()->isEndedPvpBattleTutorial(); }
// Leads to inherit and not to skip: only local state changes, and no request is sent.
void skipTutorial() { TutorialManager::getInstance()->inherit(); }

}  // namespace talvek::api
