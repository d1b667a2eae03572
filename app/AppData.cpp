/*
 * Holds the game's state between screens and launches, in memory and in three stores: the app's
 * settings, the player's local storage and the key chain. The constructor reads the settings; init
 * must follow before the device id and the install count can be used. Setters for kept values
 * change the member and its store together, so the getters need no store. The mutex covers the
 * common API response and the chat channels, while the rest is read and written without it.
 */
#include "app/AppData.h"

#include <algorithm>

#include "app/api/ApiConfig.h"
#include "app/api/DataDownload.h"
#include "app/api/DauRequest.h"
#include "app/api/Screens.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ProduceMemory.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/GiftManager.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/CrashlyticsUtil.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/TimeText.h"
#include "lib/UnixTime.h"
#include "lib/cc/KeyChain.h"
#include "lib/platform/Device.h"
#include "lib/platform/Platform.h"
#include "third/BISHAMON/Bishamon.h"

namespace talvek {

namespace {

// These strings name values already stored on devices, so their spelling must stay: under a
// changed key an old value is no longer found.
constexpr auto KEY_DEVICE_ID = "DEVECE_ID";
constexpr auto KEY_TITLE_CCBI_PATH = "AppData::KEY_TITLE_CCBI_PATH";
constexpr auto KEY_INSTALL_COUNT = "KEY_INSTALL_COUNT_RELEASE";
constexpr auto KEY_LAST_APP_VERSION = "AppData::KEY_UD_LAST_APP_VERSION";
constexpr auto KEY_FPS = "AppData::KEY_UD_FPS";
constexpr auto KEY_ECONOMY_GRAPHICS = "AppData::KEY_UD_ECONOMY_GRAPHICS";
// Indexed by TitleCallGroup, so the order must follow the enum: PRODUCE_LEADER is 0, BATTLE_LEADER
// is 1.
constexpr const char* KEYS_TITLE_CALL[] = {"AppData::KEY_UD_TITLECALL_GROUP_1", "AppData::KEY_UD_TITLECALL_GROUP_2"};
constexpr auto KEY_LAST_HOME_DATE = "AppData::KEY_LAST_HOME_DATE";
constexpr int64_t DAY_SECONDS = 24 * 3600;
constexpr int USUAL_FPS = 30;
constexpr int USUAL_TITLE_CALL = 100101;
constexpr float EFFECT_FPS = 30;
constexpr unsigned MAX_NAME_LENGTH = 8;

Singleton<AppData> theAppData;

void tellVersion(const char* operation, const char* name, long long version) {
    const std::string value = std::to_string(version);
    CrashlyticsUtil::log(format("[%s] %s: %s", operation, name, value.c_str()).c_str());
    CrashlyticsUtil::setKeyValue(name, value);
}

// Four bytes, the lowest first.
int readInstallCount() {
    // Too few bytes, as before the first count is stored, give 0. The bytes 2, 1, 0, 0 give 2 +
    // 256 = 258, and setInstallCount must write the same order. The last byte is made unsigned
    // first, since shifting 128 or more by 24 places would overflow an int.
    const ByteBuffer data = KeyChain::getInstance()->getDataForKey(KEY_INSTALL_COUNT, {});
    if (data.size() < 4) return 0;
    const uint8_t* const bytes = data.bytes();
    return int(bytes[0] | bytes[1] << 8 | bytes[2] << 16 | uint32_t(bytes[3]) << 24);
}

void refuseName(const std::string& reason) {
    call(api::screens.show, api::Notice{localized(Localized::CONFIRM), reason, {api::Notice::confirmButton()}});
}

}  // namespace

std::string AppData::s_dauUrl;

AppData* AppData::getInstance() { return theAppData.get(); }

void AppData::destroyInstance() { theAppData.destroy(); }

// A stored rate of 0 or less becomes 1, which keeps applyFPS from dividing by zero. The last
// version is read here, not in init, so AppVersionConv can use it before init runs.
AppData::AppData()
    : _lastAppVersion(getKVS()->getStringForKey(KEY_LAST_APP_VERSION)),
      _fps(std::max(getKVS()->getIntegerForKey(KEY_FPS, USUAL_FPS), 1)),
      _economyGraphics(getKVS()->getBoolForKey(KEY_ECONOMY_GRAPHICS)),
      _titleCallReserver{getKVS()->getIntegerForKey(KEYS_TITLE_CALL[PRODUCE_LEADER], USUAL_TITLE_CALL),
                         getKVS()->getIntegerForKey(KEYS_TITLE_CALL[BATTLE_LEADER], USUAL_TITLE_CALL)} {}

AppData::~AppData() = default;

void AppData::init() {
    _installCount = readInstallCount();
    _deviceId = getUserKVS()->getStringForKey(KEY_DEVICE_ID, "");
    // When the local storage has been emptied, the key chain may still have the id, and
    // setDeviceID copies it back. With neither, the id stays empty, as setDeviceID ignores an
    // empty one.
    if (_deviceId.empty()) setDeviceID(KeyChain::getInstance()->getStringForKey(KEY_DEVICE_ID, ""));
    applyFPS();
}

void AppData::setDeviceID(const std::string& deviceId) {
    if (deviceId.empty() || deviceId == _deviceId) return;
    _deviceId = deviceId;
    getUserKVS()->setStringForKey(KEY_DEVICE_ID, deviceId);
    KeyChain::getInstance()->setStringForKey(KEY_DEVICE_ID, deviceId);
}

AppData::CommonApiResponse AppData::getCommonApiResponse() const {
    const std::lock_guard lock(_mutex);
    return _commonApiResponse;
}

// The lock ends with the inner block, before the report, so other threads don't wait for the
// logging.
void AppData::setMasterDataVersion(int version) {
    {
        const std::lock_guard lock(_mutex);
        _commonApiResponse.masterDataVersion = version;
    }
    tellVersion("setMasterDataVersion", "MasterDataVersion", version);
}

void AppData::setResourceVersion(long long version) {
    {
        const std::lock_guard lock(_mutex);
        _commonApiResponse.resourceVersion = version;
    }
    tellVersion("setResourceVersion", "ResourceVersion", version);
}

void AppData::setRequestToken(std::string token) {
    const std::lock_guard lock(_mutex);
    _commonApiResponse.requestToken = std::move(token);
}

void AppData::setChatChannel(int channel, std::vector<std::string>&& list) {
    const std::lock_guard lock(_mutex);
    _chatChannel = channel;
    _chatChannelList = std::move(list);
}

int AppData::getChatChannel() const {
    const std::lock_guard lock(_mutex);
    return _chatChannel;
}

std::vector<std::string> AppData::getChatChannelList() const {
    const std::lock_guard lock(_mutex);
    return _chatChannelList;
}

void AppData::setTitleCcbiPath(const std::string& path) const { getUserKVS()->setStringForKey(KEY_TITLE_CCBI_PATH, path); }

std::string AppData::getTitleCcbiPath() const { return getUserKVS()->getStringForKey(KEY_TITLE_CCBI_PATH, ""); }

void AppData::clearUserData() { player().clear(); }

void AppData::forgetPlayer() {
    // Each of these families is replaced by a fresh one as a whole. AssetUpdates is not among them
    // and keeps its state.
    PlayerChoices::operator=({});
    Promotions::operator=({});
    PvpDecks::operator=({});
    setChatChannel(0, {});
    _missionBadgeCount = _boostQuestClearableCount = 0;
}

void AppData::resetGiftDate() { parameter::user::GiftManager::getInstance()->reset(); }

void AppData::requestDAU() const { DauRequest::request(s_dauUrl, api::getOSValue(), _deviceId); }

void AppData::setInstallCount(int count) {
    _installCount = count;
    const uint8_t bytes[] = {uint8_t(count), uint8_t(count >> 8), uint8_t(count >> 16), uint8_t(count >> 24)};
    KeyChain::getInstance()->setDataForKey(KEY_INSTALL_COUNT, ByteBuffer(bytes, sizeof(bytes)));
}

void AppData::applyLastAppVersion() {
    _lastAppVersion = Platform::getInstance()->device()->getAppVersion();
    getKVS()->setStringForKey(KEY_LAST_APP_VERSION, _lastAppVersion);
}

void AppData::setFPS(int fps) {
    if (!ASSERTED(fps > 0)) return;
    _fps = fps;
    applyFPS();
    getKVS()->setIntegerForKey(KEY_FPS, fps);
}

// At 60 frames a second the interval is 1/60 s and the effects' scale 30 / 60 = 0.5, so effects
// made for 30 frames keep their pace.
void AppData::applyFPS() const {
    Engine::getInstance()->setFrameInterval(float(1.0 / _fps));
    Bishamon::getInstance()->frameScale = EFFECT_FPS / _fps;
}

void AppData::setEconomyGraphics(bool isEconomy) {
    _economyGraphics = isEconomy;
    getKVS()->setIntegerForKey(KEY_ECONOMY_GRAPHICS, isEconomy);
}

void AppData::setTitleCallReserver(TitleCallGroup group, int characterId) {
    _titleCallReserver[group] = characterId;
    getKVS()->setIntegerForKey(KEYS_TITLE_CALL[group], characterId);
}

// The checks run in turn and only the first failure is shown. Length counts after stripping: 8
// characters pass, 9 are refused. Callers must go on with the returned name, which may differ from
// what was typed.
std::string AppData::validateUserName(const std::string& name) const {
    const std::string stripped = StringUtil::strip(name);
    if (stripped.empty())
        refuseName(localized(Localized::NAME_EMPTY));
    else if (StringUtil::length(stripped) > MAX_NAME_LENGTH)
        refuseName(format(localized(Localized::NAME_TOO_LONG), MAX_NAME_LENGTH));
    else if (StringUtil::isIllegalCharExist(stripped) || rules().isNgWord(stripped))
        refuseName(localized(Localized::ILLEGAL_CHARACTER));
    else
        return stripped;
    return "";
}

void AppData::checkLastHomeDate() {
    // Counts whole days in the game's time zone: the shifted seconds 86399 are day 0 and 86400 are
    // day 1.
    const int today = int((UnixTime::getInstance()->getUnixTime() + GAME_ZONE_SECONDS) / DAY_SECONDS);
    // 0 means that no day was recorded yet; the counts are then still reset, but no download is
    // asked for.
    const int last = getUserKVS()->getIntegerForKey(KEY_LAST_HOME_DATE, 0);
    if (last == today) return;
    getUserKVS()->setIntegerForKey(KEY_LAST_HOME_DATE, today);
    player().resetDailyQuestStageClearCount();
    player().todaysFollowReleaseCount = 0;
    const auto mines = rules().findQuestAreas(parameter::master::QuestArea::Type::BOOST);
    if (!mines.empty()) _boostQuestClearableCount = mines.front()->dailyClearableCount;
    // Events may have begun, which only a download brings.
    if (last != 0) api::DataDownload::s_isDue = true;
}

AppData::File AppData::getFileDataCache(const std::string& path, bool loadIfMissing) {
    const auto found = _fileDataCache.find(path);
    if (found != _fileDataCache.end()) return found->second;
    if (!loadIfMissing) return nullptr;
    // The buffer is kept whatever the read gives, so the result here is never null and the file
    // isn't read again until its entry is removed. Holders of the pointer keep the bytes even
    // after that.
    return _fileDataCache[path] = std::make_shared<ByteBuffer>(FileUtils::readData(path));
}

void AppData::cacheGachaBgModel(SceneNode* model) {
    if (!_gachaBgModel) _gachaBgModel = model;
}

void AppData::reset() {
    resetGiftDate();
    forgetQuestStage();
    produceSupporters.clear();
    setRecommendFollowUserList({});
    resetRecommendApiCallTime();
}

// --- For the rules.

int parameter::getRunsToday(int32_t produceId) { return appData().getProduceStartCountToday(produceId); }

void parameter::setRunsToday(int32_t produceId, int count) { appData().setProduceStartCountToday(produceId, count); }

void parameter::forgetSupporters() { appData().produceSupporters.clear(); }

void parameter::user::keepDefenseDeck(const std::vector<BattleCharacter*>& deck) { appData().setPvpDefenseDeck(deck); }

}  // namespace talvek
