/*
 * Starts the game through a fixed table of steps and passes later pauses and returns on to its
 * services. didFinishLaunching runs the table, reports each step, and gives up when no view could
 * be made. Later steps lean on earlier ones: fonts and advertising take their keys from the
 * settings, and the title's tap reaction hangs on the node that the view step provides. On a pause
 * or return, the running scene is told through the engine thread, the services directly.
 */
#include "app/GameApplication.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/AppVersionConv.h"
#include "app/Hooks.h"
#include "app/Settings.h"
#include "app/URLSelector.h"
#include "app/WebSchemes.h"
#include "app/api/ApiConfig.h"
#include "app/api/ApiSession.h"
#include "app/gui/KeywordMapping.h"
#include "app/parts/NodeLoaders.h"
#include "app/parts/animation/AnimationTapReaction.h"
#include "app/scene/SceneBase.h"
#include "app/scene/SceneManager.h"
#include "engine/file/FileUtils.h"
#include "engine/host/GlView.h"
#include "engine/layout/LayoutReader.h"
#include "engine/scene/Engine.h"
#include "engine/text/Font.h"
#include "lib/Audio.h"
#include "lib/Cipher.h"
#include "lib/CrashlyticsUtil.h"
#include "lib/LocalSave.h"
#include "lib/adware/AdwareManager.h"
#include "lib/adware/Fox.h"
#include "lib/adware/TalvekIgaworksAdware.h"
#include "lib/adware/TalvekToastAdware.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/CustomListView.h"
#include "lib/cc/ScrollBar.h"
#include "lib/cc/ScrollPageView.h"
#include "lib/cc/TableViewLambda.h"
#include "third/BISHAMON/Bishamon.h"

namespace talvek {

namespace {

constexpr auto SETTINGS_FILE = "settings.json";
constexpr Size DESIGN_SIZE{320, 568};
// Taller screens get pictures above and below the game, wider ones show more of it.
constexpr float TALLEST_RATIO = 1.775f;
constexpr float PICTURE_SCALE = 2;
constexpr float BGM_VOLUME = 0.8f;
constexpr const char* CIPHERED_FONTS[] = {"fonts/TBPGothic-H.ttf", "fonts/TBPGothic-U.ttf"};
constexpr auto KEY_LAUNCH_FIRST = "KEY_LAUNCH_FIRST";

// A downloaded file wins over the one that came with the game.
void setUpFiles() {
    FileUtils::setMissingFileNotice(false);
    const std::string writable = FileUtils::writablePath();
    if (!FileUtils::isDirectory(writable)) FileUtils::createDirectory(writable);
    FileUtils::setSearchPaths({writable + "Caches/assets/", "assets/", ""});
    FileUtils::setResolutionFolders({"", "resources-auto"});
}

void setUpSettings() {
    // Before the search paths, so that nothing downloaded can take their place.
    Settings::current().read(SETTINGS_FILE);
    setUpFiles();
    applySettings(Settings::current());
    appData().requestDAU();
}

// Whether the bytes begin like a TrueType or OpenType file.
bool isFont(const ByteBuffer& data) {
    if (data.size() < 4) return false;
    // The length is given because the first signature holds zero bytes, at which a plain C string
    // would end.
    const std::string start(reinterpret_cast<const char*>(data.bytes()), 4);
    return start == std::string("\0\1\0\0", 4) || start == "OTTO" || start == "true" || start == "ttcf";
}

// The shipped fonts may be ciphered or plain.
void decipherFont(const std::string& path, ByteBuffer& data) {
    // A match anywhere in the path is enough, so a folder in front of the name doesn't matter.
    const bool isCiphered = std::any_of(std::begin(CIPHERED_FONTS), std::end(CIPHERED_FONTS),
                                        [&path](const char* name) { return path.find(name) != std::string::npos; });
    // Data that already begins like a font is left as it is, so both kinds work. If deciphering
    // gives a null buffer, the data stays unchanged too.
    if (!isCiphered || isFont(data)) return;
    ByteBuffer plain = Cipher::decipher(data, Settings::current().fontKey);
    if (!plain.isNull()) data = std::move(plain);
}

void setUpView() {
    Engine& engine = *Engine::getInstance();
    if (!engine.view()) engine.setView(GlView::create("Talvek"));
    if (!engine.view()) return;
    const Size frame = engine.view()->frameSize();
    // A frame of 640 by 1136 has exactly 1.775 and isn't tall; 1080 by 2400 has 2.22 and is. Only
    // a tall one gets the belt.
    const bool isTall = frame.height / frame.width > TALLEST_RATIO;
    engine.view()->setDesignSize(DESIGN_SIZE.width, DESIGN_SIZE.height,
                                 isTall ? GlView::Policy::ShowAll : GlView::Policy::FixedHeight);
    engine.setContentScale(PICTURE_SCALE);
    if (isTall) scene::Manager::getInstance()->applyBelt();
    if (!engine.notificationNode()) engine.setNotificationNode(SceneNode::create());
}

void setUpFonts() { Font::setDataHook(decipherFont); }

void setUpSound() {
    Audio& audio = *Audio::getInstance();
    // The ACF holds settings that the cue sheets refer to, so it is loaded before the ACB package.
    audio.initWithAcf("sound/Talvek.acf");
    audio.loadSEPackage("sound/bundle-se.acb");
    audio.bgmVolumeScale = BGM_VOLUME;
}

void setUpEffects() { Bishamon::getInstance()->init(); }

void setUpParts() {
    ScrollPageView::s_soundEffectPath = "se_1005";
    TableViewLambda::s_soundEffectPath = CustomListView::s_soundEffectPath = "se_1006";
    BuilderNode::s_soundEffectPath = "se_1001";
    ScrollBar::setDefaultPath("2d/common/common_scrollBar_bg.png", "2d/common/scrollBar.png");
}

void setUpAdvertising() {
    const Settings& settings = Settings::current();
    // Static because the manager is given their addresses, which must stay valid after this
    // function returns. The keys are read at the first call only.
    static TalvekToastAdware toast(settings.toastAppKey, settings.toastCompanyId);
    static TalvekIgaworksAdware igaworks(settings.igaworksAppKey, settings.igaworksHashKey);
    AdwareManager& manager = *AdwareManager::getInstance();
    manager.addAdware(&toast);
    manager.addAdware(&igaworks);
    manager.setDebugMode(false);
    manager.appDidFinishLaunching();
}

void countInstallation() {
    // The flag is in the app's settings and the count in the key chain. A reinstallation loses the
    // first but not the second, so the count goes from 1 to 2 and canSkipTutorial turns true.
    if (!AppData::getKVS()->getBoolForKey(KEY_LAUNCH_FIRST, true)) return;
    AppData::getKVS()->setBoolForKey(KEY_LAUNCH_FIRST, false);
    appData().incrementInstallCount();
}

void setUpRooms() {
    register_node_loader();
    declare_custom_scheme();
    declare_custom_shader();
    declare_keyword_mapping();
    connectRooms();
    AppVersionConv();
    api::setup();
}

void setUpData() {
    // Must come before countInstallation, which adds to the count that init reads; the other way
    // round, a reinstalled game would store 1 again.
    appData().init();
    setUpAdvertising();
    countInstallation();
    // With false, a layout that wasn't put in the cache gives null and isn't loaded by this call.
    LayoutReader::setDataProvider([](const std::string& path) { return appData().getFileDataCache(path, false); });
}

void startGame() {
    Engine::getInstance()->replace(Scene::create());
    URLSelector::getInstance();
    GameApplication::startFirstScene(true);
    if (auto* const reaction = parts::AnimationTapReaction::create())
        Engine::getInstance()->notificationNode()->addChild(reaction);
}

// In this order.
constexpr struct {
    const char* name;
    void (*run)();
} LAUNCH[] = {
    {"settings", setUpSettings}, {"view", setUpView},   {"fonts", setUpFonts}, {"sound", setUpSound}, {"rooms", setUpRooms},
    {"effects", setUpEffects},   {"parts", setUpParts}, {"data", setUpData},   {"title", startGame},
};

GameApplication application;

}  // namespace

std::function<void(const char*)> GameApplication::onLaunchStep;

bool GameApplication::didFinishLaunching() {
    for (const auto& step : LAUNCH) {
        step.run();
        call(onLaunchStep, step.name);
        // Checked after the report, so the view step is reported even when it fails. The steps
        // after it, the title included, then don't run.
        if (step.run == setUpView && !Engine::getInstance()->view()) return false;
    }
    return true;
}

void GameApplication::startFirstScene(bool launching) {
    scene::Manager::getInstance()->changeScene("Title", nullptr,
                                               launching ? scene::Manager::REPLACE : scene::Manager::FADE_BLACK);
}

void GameApplication::didEnterBackground() {
    CrashlyticsUtil::log("[didEnterBackground] suspend");
    Engine& engine = *Engine::getInstance();
    engine.stopLoop();
    Audio::getInstance()->applicationDidEnterBackground();
    // The cast gives null for a scene of another kind or none. The captured RefPtr keeps the scene
    // alive until the call runs, even if another scene has replaced it.
    if (const RefPtr<scene::Base> running = dynamic_cast<scene::Base*>(engine.runningScene()))
        runOnEngineThread([running] { running->didEnterBackground(); });
    appData().requestDAU();
    AdwareManager::getInstance()->appDidEnterBackground();
    // The system may end the game from here on.
    parameter::localsave::waitForWriter();
}

void GameApplication::willEnterForeground() {
    CrashlyticsUtil::log("[willEnterForeground] resume");
    Engine& engine = *Engine::getInstance();
    // Set before the loop starts, so that the first update doesn't take the whole time away as one
    // step.
    engine.skipNextUpdate();
    engine.startLoop();
    Audio::getInstance()->applicationWillEnterForeground();
    // The day may have changed in the meantime; an answer leads to checkLastHomeDate, which then
    // resets the day's counts.
    api::DateGet::create()->request();
    appData().requestDAU();
    Fox::trackSession();
    AdwareManager::getInstance()->appWillEnterForeground();
    if (const RefPtr<scene::Base> running = dynamic_cast<scene::Base*>(engine.runningScene()))
        runOnEngineThread([running] { running->willEnterForeground(); });
}

}  // namespace talvek
