/*
 * Runs the title screen as two strands that meet in update(): the way to the server and what the
 * player sees. The way leads through version check, registration, sign-in and open purchases to
 * the download of player and assets, with _isBusy set until it ends or stops. Meanwhile the splash
 * gives way to the title, and the entry appears once both strands are ready. A tap then leads
 * through the terms and the tutorial question into the game, or takes up a stopped way again. A
 * repair clears stored data on a worker thread and then starts the way anew.
 */
#include "app/scene/title/Title.h"

#include <algorithm>
#include <cmath>

#include "app/AppData.h"
#include "app/URLSelector.h"
#include "app/api/ApiSession.h"
#include "app/api/DataDownload.h"
#include "app/api/StartupFlow.h"
#include "app/api/user/ApiUser.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/TipsLoading.h"
#include "app/parts/menu/AccountShiftContainer.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/home/HomeRefresh.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/action/Actions.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/base/Work.h"
#include "engine/draw/Sprite.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Engine.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/AssetBundle/AssetBundle.h"
#include "lib/Audio.h"
#include "lib/CrashlyticsUtil.h"
#include "lib/Events.h"
#include "lib/Localized.h"
#include "lib/adware/AdwareManager.h"
#include "lib/adware/Fox.h"
#include "lib/cc/Listen.h"
#include "lib/platform/Device.h"
#include "lib/platform/Notification.h"
#include "lib/platform/Platform.h"
#include "lib/platform/StoreManager.h"

namespace talvek::scene {

namespace {

using parts::PopupFrame;
using parts::PopupUtil;

constexpr auto LAYOUT_FILE_PATH = "ccbi/scene/SceneTitle.ccbi";
// These are the names that the code below looks up in the layout. Whoever adds a lookup has to add
// its name here, or a layout without it would pass loadServersLayout().
constexpr const char* MEMBERS[] = {"_start",    "loading", "pvText",   "flapForMovie",      "movieNode", "movie",
                                   "movieFull", "_ver",    "_contact", "AccountConnectBtn", "_repair",   "tapToStart"};
constexpr auto TERMS_FILE_PATH = "ccbi/parts/popup/PopupTerms.ccbi";
constexpr auto TIMELINE_IN = "in";
constexpr auto SPLASH_MOVIE = "movie/splash.usm";
constexpr auto OPENING_MOVIE = "movie/opening.usm";
constexpr auto TUTORIAL_PICTURE = "2d/title/top_bg_tab_tutorial.png";
constexpr auto REJECT_PICTURE = "2d/common/09_text/btn/common_text_btn_reject.png.png";
constexpr auto AGREE_PICTURE = "2d/common/09_text/btn/common_text_btn_agree.png.png";
constexpr auto BGM_TITLE = "sound/bgm/bgm_title_01";
constexpr auto BGM_HOME = "sound/bgm/bgm_mypage_01";
constexpr auto SE_TAP = "se_1001";
constexpr auto SE_START = "se_1011";
constexpr auto TITLE_CALL_SHEET = "sound/voice/titlecall.awb";
constexpr int TITLE_CALL_COUNT = 7;

constexpr auto KEY_AGREED_TERMS = "keyAgreedTermsOfService";
// A repair was ordered and has not come to its end.
constexpr auto KEY_CACHE_CLEAR = "scene::Title::KEY_CACHE_CLEAR";
constexpr auto KEY_AWAIT_DOWNLOAD = "Title::awaitDownload";
constexpr auto KEY_LAST_USER_ID = "scene::Title::KEY_LAST_USER_ID";

constexpr Size SPLASH_SIZE{320, 568};
constexpr float SPLASH_SECONDS = 5.151f;
constexpr float SPLASH_SKIPPABLE_FROM = 1.5f;
constexpr Vec2 FULL_MOVIE_SHIFT{-1, 0};
constexpr float TERMS_LINE_HEIGHT = 32;
constexpr int SPLASH_COVER_TAG = 255;
// Sections of the tutorial: up to here its own assets are enough, and from there on the main ones have to be complete.
constexpr int LAST_SECTION_OF_SMALL_ASSETS = 3;
constexpr int LAST_SECTION_WITHOUT_ASSETS = 5;
constexpr float WAIT_STEP = 0.1f;

// Once while the program runs.
struct Pending {
    bool splash = true, versionCheck = true, informations = true;
} pending;

bool isTutorialFinished() { return TutorialManager::getInstance()->isTutorialFinished(); }

// Null unless it has all that the title needs: a fault in it would come again at every launch, before the server can name
// another.
BuilderNode* loadServersLayout(const std::string& path) {
    BuilderNode* const layout =
        !path.empty() && FileUtils::fileExists(path) ? BuilderNode::createFromFile(path.c_str()) : nullptr;
    // It dereferences layout, so it may run only behind the null check in the return below.
    const auto isThere = [layout](const char* member) { return layout->getVariable(member) != nullptr; };
    return layout && std::all_of(std::begin(MEMBERS), std::end(MEMBERS), isThere) ? layout : nullptr;
}

}  // namespace

Title::Title() : _startupFlow(api::StartupFlow::create()) {}

Title::~Title() = default;

bool Title::init() {
    if (!Base::init()) return false;
    setChatAllowed(false);
    Audio::getInstance()->stopBGM(0);
    // _movie stays null during the tutorial and where the file is missing. The methods below take
    // that as the sign to play music and show a still picture instead.
    if (!isTutorialFinished())
        Manager::getInstance()->addBackKeyHandler(this, true);
    else if (FileUtils::fileExists(OPENING_MOVIE))
        setUpMovie();
    _startupFlow->_onGivenUp = whileHere(&Title::stopFlow);
    return true;
}

void Title::onEnter() {
    Base::onEnter();
    setBackgroundColor(Color3B::WHITE);
    // It also tells which layout to use the next time.
    api::DateGet::create()->request();

    appData().clearFileDataCache();
    _layout = loadServersLayout(appData().getTitleCcbiPath());
    if (!_layout) _layout = BuilderNode::createFromFile(LAYOUT_FILE_PATH);
    if (!ASSERTED(_layout)) return;
    // The layout stays hidden behind the splash until showTitle() makes it visible.
    _layout->setVisible(false);
    addChild(_layout);
    // update() reads _layout in each frame, so it may start only now that the layout is there.
    startUpdate();
    if (!_movie) hideMovie();
    setButtonEvent();

    const auto* const argument = getArgument<Argument>();
    // The stored flag outlives the program: a repair that was cut off is done again in full,
    // whatever the argument asks for. Without it, an argument with clearAssets alone clears the
    // assets and keeps the cached data.
    const bool wasInterrupted = AppData::getUserKVS()->getBoolForKey(KEY_CACHE_CLEAR, false);
    _clearCachedData = wasInterrupted || (argument && (argument->clearAll || argument->clearCachedData));
    _clearAssets = wasInterrupted || (argument && (argument->clearAll || argument->clearAssets));

    if (std::exchange(pending.splash, false))
        createSplashScreen();
    else
        showTitle();
    // repair() calls startFlow() itself when it is through, so just one of the two is called here.
    if (_clearCachedData || _clearAssets)
        repair();
    else
        startFlow();
}

void Title::update(float) {
    if (_isReadyForEntry && _isTitleShown && !_isEntryShown) showEntry();
    // While the way to the server is busy the start sign is hidden, and the loading sign takes its
    // place once the entry has been shown. Before the entry a busy title shows neither.
    _layout->getVariable("_start")->setVisible(!_isBusy);
    _layout->getVariable("loading")->setVisible(_isBusy && _isEntryShown);
}

bool Title::onBackKeyEventRecieved() {
    finishApplication();
    return true;
}

// --- The way to the server.

std::function<void()> Title::whileHere(void (Title::*step)()) {
    return whileAlive(this, [this, step] { (this->*step)(); });
}

void Title::startFlow() {
    _isBusy = true;
    _isStopped = false;
    // The check is made once in a run of the program, so a retry after a stop goes straight to the
    // registration.
    if (!std::exchange(pending.versionCheck, false)) return registerUser();
    Fox::trackSession();
    // The closure touches nothing of the scene but next, which whileHere() ties to its life. The
    // review server has to be chosen before next() sends the registration.
    _startupFlow->checkVersion([next = whileHere(&Title::registerUser)](bool isReview) {
        if (isReview)
            URLSelector::getInstance()->applyReviewServer();
        else
            Fox::trackInstall();
        next();
    });
}

void Title::registerUser() {
    // After a stop in a later step the sign-in still holds, so the retry goes on from the
    // purchases.
    if (_isAuthorized) return settlePurchases();
    _startupFlow->registerUser(whileHere(&Title::authorize));
}

void Title::authorize() {
    noteSignIn();
    _startupFlow->authorize(whileHere(&Title::settlePurchases));
}

void Title::noteSignIn() {
    const std::string userId = std::to_string(player().auth.userId);
    AdwareManager::getInstance()->completeLogin(userId.c_str());
    // What follows is reported when the user id differs from the one stored last, as after an
    // account transfer. Storing the new id at the end keeps the next start with the same user from
    // reporting it again.
    if (AppData::getUserKVS()->getStringForKey(KEY_LAST_USER_ID, "") == userId) return;
    CrashlyticsUtil::setLogUserId(player().auth.userId);
    Notification::Remote::setTag("UserId", userId);
    Fox::trackEvent(10408, "NewUser");
    appData().requestDAU();
    AppData::getUserKVS()->setStringForKey(KEY_LAST_USER_ID, userId);
}

void Title::settlePurchases() {
    _isAuthorized = true;
    // Who is in the tutorial has bought nothing: what the store holds waits for an account that he may still fetch.
    const bool canHaveBought = isTutorialFinished();
    // Id 0 stands for no account here.
    StoreManager::getInstance()->signIn(canHaveBought ? player().auth.userId : 0);
    if (!canHaveBought) return download();
    StoreManager::getInstance()->resume([send = whileHere(&Title::sendReceipts), next = whileHere(&Title::download)](
                                            bool hasReceipts) { hasReceipts ? send() : next(); });
}

void Title::sendReceipts() {
    // Other codes show no popup, but the way goes on to download() whatever the outcome, so a
    // purchase that fails doesn't keep the player out.
    const auto onEnd = [this](Event* event) {
        const int code = *static_cast<int*>(event->data);
        if (code == StoreManager::Purchased) PopupUtil::showTextPopup("구입 완료", "구입이 완료되었습니다.");
        if (code == StoreManager::Restored) PopupUtil::showTextPopup("구입 완료", "미처리 구입정보를 정상적으로 반영했습니다.");
        download();
    };
    // The listener has to be there before the receipts are sent, or an answer that comes at once
    // would be missed.
    listenOnce(event::PURCHASE_ENDED, whileAlive(this, onEnd));
    StoreManager::getInstance()->sendReceiptAll();
}

void Title::download() {
    // The title was opened anew while an earlier download still fills tables and player.
    if (api::DataDownload::isBuilding()) return scheduleOnce([this](float) { download(); }, KEY_AWAIT_DOWNLOAD, WAIT_STEP);
    // The entry may appear from here on, though the tables are still loading; _isBusy keeps the
    // start sign hidden and the buttons dead until they are there.
    _isReadyForEntry = true;
    appData()._systemSePackageDirty = true;
    // Player and assets load side by side. finishFlow() waits for the player data alone, and the
    // assets, if they are needed, are waited for in leave().
    downloadPlayer(_startupFlow, whileHere(&Title::finishFlow));
    updateAssets();
}

void Title::updateAssets() {
    // A bundle that is there belongs to an update under way, which a second one must not replace.
    if (appData().getAssetBundle()) return;
    // In an unfinished tutorial section 3 still takes the small assets, and section 4 the main
    // ones.
    const bool isSmall = !isTutorialFinished() && TutorialManager::getInstance()->_section <= LAST_SECTION_OF_SMALL_ASSETS;
    appData().createAssetBundle(isSmall ? AppData::ASSET_BUNDLE_DL_PATH_TUTORIAL : AppData::ASSET_BUNDLE_DL_PATH_MAIN,
                                AppData::ASSET_BUNDLE_MANAGE_FILE_PATH, "", nullptr, false);
}

void Title::finishFlow() {
    // The game can be played without the news.
    const auto goOn = whileHere(&Title::finishFlow);
    // This method runs twice in the first pass through the program: it asks for the news, comes
    // back on success as on failure, finds the flag cleared and ends the busy time.
    if (std::exchange(pending.informations, false))
        appData().updateInformations(goOn, goOn);
    else
        _isBusy = false;
}

void Title::stopFlow() {
    // The entry is let in even after a failure, because the player needs something to tap: the
    // next tap on a button finds _isStopped and starts the way again.
    _isStopped = true;
    _isReadyForEntry = true;
    _isBusy = false;
}

// --- What is seen.

void Title::createSplashScreen() {
    const Size window = Engine::getInstance()->visibleSize();
    // The larger ratio wins, so the splash covers the window and may stick out on one side, and it
    // is not shrunk below its own size. A window of 640 x 960 gives max(1, 2, 1.69) = 2 and a
    // splash of 640 x 1136.
    const float scale = std::max({1.f, window.width / SPLASH_SIZE.width, window.height / SPLASH_SIZE.height});
    MovieSprite* const splash = MovieSprite::create(SPLASH_MOVIE, true, 1);
    splash->setVolume(Audio::getInstance()->getBgmVolume());
    splash->stopTime = SPLASH_SECONDS;
    splash->setContentSize({std::ceil(SPLASH_SIZE.width * scale), std::ceil(SPLASH_SIZE.height * scale)});
    splash->setFinishedCallback([this](MovieSprite* movie) {
        // A skip may have shown the title already, and showing it twice would play the title call
        // again.
        if (!_isTitleShown) showTitle();
        movie->removeFromParent();
    });
    splash->setTouchedCallback([this](MovieSprite* movie) { skipSplash(movie); });
    addChild(splash);
}

void Title::skipSplash(MovieSprite* splash) {
    // A player still in the tutorial has to see the whole splash; others may skip it after more
    // than 1.5 seconds.
    const bool canSkip = isTutorialFinished() && splash->getPlaybackTime() > SPLASH_SKIPPABLE_FROM;
    // The cover doubles as the mark of a skip under way, so a second tap during the fade does
    // nothing.
    if (!canSkip || splash->getChildByTag(SPLASH_COVER_TAG)) return;
    const Size& size = splash->getContentSize();
    ColorLayer* const cover = ColorLayer::create(Color4B(Color3B::WHITE, 0), size.width, size.height);
    splash->addChild(cover, 0, SPLASH_COVER_TAG);
    cover->runAction(Sequence::create({FadeTo::create(0.2f, 255), Call::create([this, splash] {
                                           showTitle();
                                           splash->removeFromParent();
                                       })}));
}

void Title::showTitle() {
    _isTitleShown = true;
    _layout->setVisible(true);
    _layout->setLabelText("_ver", "Ver %s", Platform::getInstance()->device()->getAppVersion().c_str());
    _layout->runAnimation(BuilderNode::DEFAULT_ANIMATION_NAME);
    if (_movie) {
        // The movie was made in init(), before there was a layout, and finds its place in the tree
        // only now. Until here it was hidden and paused, so it neither shows nor runs behind the
        // splash.
        _layout->getVariable("movieNode")->addChild(_movie);
        placeMovie(false);
        _movie->setVisible(true);
        _movie->resume();
        // Each tap turns the movie over: rotation 0 means that it sits in its frame and goes full,
        // 90 that it goes back. A layout that hides pvText gives a movie that can't be enlarged.
        if (_layout->getVariable("pvText")->isVisible())
            _movie->setTouchedCallback([this](MovieSprite* movie) { placeMovie(movie->getRotation() == 0); });
    } else {
        Audio::getInstance()->playBGM(BGM_TITLE, 0);
    }
    // The number drawn goes into the name of the voice: a 3 plays chara3_title_007.
    const int character = randomInt(1, TITLE_CALL_COUNT);
    Audio::getInstance()->playVoice(TITLE_CALL_SHEET, format("chara%d_title_007", character));
}

void Title::showEntry() {
    _isEntryShown = true;
    _layout->runAnimation(TIMELINE_IN);
}

void Title::setUpMovie() {
    _movie = MovieSprite::create(OPENING_MOVIE, false, 4);
    _movie->setLoop(true);
    _movie->setVolume(Audio::getInstance()->getBgmVolume());
    _movie->setVisible(false);
    _movie->pause();
}

// In its frame, or lying on its side all over the screen.
void Title::placeMovie(bool isFull) {
    const SceneNode* const place = _layout->getVariable(isFull ? "movieFull" : "movie");
    _movie->setPosition(place->getPosition() + (isFull ? FULL_MOVIE_SHIFT : Vec2()));
    _movie->setContentSize(place->getContentSize());
    _movie->setScale(place->getScaleX(), place->getScaleY());
    // The rotation is also the record of the mode, which the touch callback in showTitle() reads,
    // so it has to be 0 in the frame and something else when full.
    _movie->setRotation(isFull ? 90 : 0);
    _movie->enableLetterBox(isFull);
    _movie->setLocalZOrder(isFull ? 10 : -10);
}

void Title::hideMovie() {
    _layout->getVariable("pvText")->setVisible(false);
    _layout->setSpriteTexture("flapForMovie", TUTORIAL_PICTURE);
}

// --- What is tapped.

void Title::setButtonEvent() {
    // After a stop, a tap first takes up the way to the server again.
    const auto whenReady = [this](void (Title::*action)()) -> std::function<void()> {
        return [this, action] {
            // A tap is dropped while the way is busy. After a stop it only restarts the way and
            // its own action is not run, so the player has to tap again afterwards.
            if (!_isBusy) _isStopped ? startFlow() : (this->*action)();
        };
    };
    // This one works after a stop without restarting anything, unlike the buttons below.
    _layout->setHandler("_contact", [this] {
        if (!_isBusy) PopupUtil::showContact();
    });
    _layout->setHandler("AccountConnectBtn", whenReady(&Title::showAccountShiftPopup));
    _layout->setHandler("_repair", whenReady(&Title::showCacheClearPopup));
    _layout->setHandler("tapToStart", whenReady(&Title::start));
}

void Title::start() {
    showTerms([this] { confirmTutorial(); });
}

void Title::showTerms(const std::function<void()>& then) {
    LocalStorage& storage = *AppData::getUserKVS();
    // Whoever has finished the tutorial counts as having agreed, and that is stored, so he isn't
    // asked here.
    if (isTutorialFinished()) storage.setBoolForKey(KEY_AGREED_TERMS, true);
    if (storage.getBoolForKey(KEY_AGREED_TERMS, false)) return then();

    BuilderNode* const terms = BuilderNode::createFromFile(TERMS_FILE_PATH);
    if (!terms) return;
    if (auto* const text = terms->getVariableAs<Label*>("text")) text->setLineHeight(TERMS_LINE_HEIGHT);
    PopupFrame* const popup = PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::Two, terms);
    popup->setTitle("이용약관");
    popup->setButton(PopupFrame::ButtonType::Left, Sprite::create(REJECT_PICTURE));
    popup->setButton(PopupFrame::ButtonType::Right, Sprite::create(AGREE_PICTURE));
    // Only this button stores the agreement and goes on. The popup is closed last, since the
    // closure with then in it belongs to the popup.
    popup->setButtonCallback(PopupFrame::ButtonType::Right, [then](PopupFrame* pressed) {
        AppData::getUserKVS()->setBoolForKey(KEY_AGREED_TERMS, true);
        then();
        pressed->close();
    });
    popup->setHandler("_termsButton", [] { PopupUtil::showWebPage("이용약관", "assets/html/terms.html"); });
    popup->setHandler("_privacyButton", [] { PopupUtil::showWebPage("개인정보 취급방침", "assets/html/privacy.html"); });
    popup->open();
}

void Title::confirmTutorial() {
    // The question comes in section 1 alone, and only if skipping is allowed; otherwise the tap
    // leads straight on.
    if (!TutorialManager::getInstance()->isEqual(1) || !appData().canSkipTutorial()) return leave();
    const auto answer = [this](void (Title::*action)()) {
        return [this, action](PopupFrame* popup) {
            (this->*action)();
            popup->close();
        };
    };
    PopupFrame* const popup = PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "튜토리얼을 스킵하겠습니까?",
                                                        answer(&Title::skipTutorial), answer(&Title::leave));
    popup->setSubText("※ 튜토리얼을 스킵해도 진행 중에 획득하는\n캐릭터나 아이템을 획득할 수 있습니다.", PopupFrame::TEXT_COLOR,
                      10, 0);
}

void Title::skipTutorial() {
    // Busy from here on, so no button acts until the server has answered. A failure ends in
    // stopFlow(), which frees the buttons again.
    _isBusy = true;
    const auto onSkipped = whileAlive(this, [this] {
        // What the tutorial would have brought is on the server.
        appData().suspendAssetBundle();
        // _clearAssets is left alone: the cached data is dropped and loaded anew, while the
        // downloaded assets are kept.
        _clearCachedData = true;
        repair();
    });
    TutorialManager::getInstance()->skip(onSkipped, whileHere(&Title::stopFlow));
}

void Title::leave() {
    _isBusy = true;
    // In the tutorial section 5 still goes on without waiting, and section 6 waits. If no bundle
    // is left, the update is over and there is nothing to wait for.
    const bool needsAssets = isTutorialFinished() || TutorialManager::getInstance()->_section > LAST_SECTION_WITHOUT_ASSETS;
    if (needsAssets && appData().getAssetBundle()) return awaitAssets();
    if (_movie)
        _movie->pause();
    else
        Audio::getInstance()->stopBGM(0);
    enterGame();
}

void Title::awaitAssets() {
    parts::TipsLoading* const loading = parts::TipsLoading::create();
    loading->correctAssetBundleError(true);
    loading->setDownloadProgress(appData().getAssetBundle(), whileHere(&Title::enterGame));
    addChild(loading);
    // The updates have to stop before the layout goes, since update() reads it. The movie, if
    // there is one, hangs in the layout and goes with it, so music takes over below.
    stopUpdate();
    _layout->removeFromParent();
    Audio::getInstance()->playSE(SE_TAP);
    Audio::getInstance()->playBGM(BGM_HOME, 0.5f);
}

void Title::enterGame() {
    Audio::getInstance()->playSE(SE_START);
    if (!isTutorialFinished()) return TutorialManager::getInstance()->start();
    TutorialManager::initializeNotifications();
    changeToHome();
}

void Title::showAccountShiftPopup() {
    auto* const ways = parts::AccountShiftContainer::create();
    if (!ways) return;
    PopupFrame* const popup = PopupFrame::create(PopupFrame::PopupType::Large, PopupFrame::ButtonNum::One, ways);
    popup->setTitle("데이터 연동 설정");
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    popup->setButtonColor(PopupFrame::ButtonType::Center, PopupFrame::ButtonColor::Negative);
    popup->open();
}

// --- Repair.

void Title::showCacheClearPopup() {
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "리소스를 재 다운로드해서\n데이터를 복구하겠습니다.",
                              [this](PopupFrame* popup) {
                                  appData().suspendAssetBundle();
                                  // Stored before the work begins: if the program ends midway, the
                                  // next onEnter() finds the flag and repeats the repair.
                                  AppData::getUserKVS()->setBoolForKey(KEY_CACHE_CLEAR, true);
                                  _clearCachedData = _clearAssets = true;
                                  repair();
                                  popup->close();
                              });
}

// Once the update under way has ended: the assets can go only then, and the start begins a new update only without one.
void Title::repair() {
    _isBusy = true;
    if (appData().getAssetBundle()) {
        appData().suspendAssetBundle();
        // It looks again every 0.1 seconds until the bundle is gone. The two clear flags are still
        // untouched at this point, so the later call knows what was ordered.
        return scheduleOnce([this](float) { repair(); }, KEY_CACHE_CLEAR, WAIT_STEP);
    }
    // Both flags are taken and reset here, so that a later repair clears only what is ordered
    // then.
    const bool clearAssets = std::exchange(_clearAssets, false);
    const bool clearCachedData = std::exchange(_clearCachedData, false);
    // The files are cleared away from the engine's thread, which would stand still meanwhile. The
    // reference keeps the title alive, and it is moved on to the engine's thread so that the title
    // isn't destroyed on the worker; the move needs the lambda to be mutable.
    runOnWorker([kept = RefPtr<Title>(this), clearAssets, clearCachedData]() mutable {
        if (clearAssets) AssetBundle::cleanup();
        if (clearCachedData) api::DataDownload::clearCachedDB();
        runOnEngineThread([kept = std::move(kept)] {
            // The flag falls only after both clearings, and it falls even if the title has been
            // left by then; the way to the server starts only if it hasn't.
            AppData::getUserKVS()->setBoolForKey(KEY_CACHE_CLEAR, false);
            if (kept->isOnStage()) kept->startFlow();
        });
    });
}

}  // namespace talvek::scene
