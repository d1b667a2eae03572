#include "app/AppData.h"

#include <algorithm>

#include "app/api/ApiConfig.h"
#include "app/api/DauRequest.h"
#include "app/parameter/master/Goods.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/GiftManager.h"
#include "engine/base/Text.h"
#include "lib/CrashlyticsUtil.h"
#include "lib/UnixTime.h"
#include "lib/cc/KeyChain.h"

namespace talvek {

namespace {

using parameter::master::Goods;
using parameter::master::PriceType;

constexpr auto KEY_DEVICE_ID = "DEVECE_ID";
constexpr auto KEY_TITLE_CCBI_PATH = "AppData::KEY_TITLE_CCBI_PATH";
constexpr auto KEY_MAX_HOME_POPUP_ID = "AppData::KEY_MAX_HOME_POPUP_ID";
constexpr int GOODS_TYPE_SPECIAL = 2;

Singleton<AppData> theAppData;

void tellVersion(const char* operation, const char* name, long long version) {
    const std::string value = std::to_string(version);
    CrashlyticsUtil::log(format("[%s] %s: %s", operation, name, value.c_str()).c_str());
    CrashlyticsUtil::setKeyValue(name, value);
}

std::unique_ptr<Goods> readAppealGoods(const VariantMap& map) {
    auto goods = std::make_unique<Goods>();
    goods->read(map);
    // Without a term they are over already.
    if (!goods->remainingTermEnd) goods->remainingTermEnd = UnixTime::getInstance()->getUnixTime();
    return goods;
}

}  // namespace

std::string AppData::s_dauUrl;

AppData* AppData::getInstance() { return theAppData.get(); }

void AppData::destroyInstance() { theAppData.destroy(); }

AppData::AppData() = default;

AppData::~AppData() = default;

void AppData::init() {
    _deviceId = getUserKVS()->getStringForKey(KEY_DEVICE_ID, "");
    if (_deviceId.empty()) setDeviceID(KeyChain::getInstance()->getStringForKey(KEY_DEVICE_ID, ""));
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

int AppData::getProduceStartCountToday(int produceId) const {
    const auto found = _produceStartCountToday.find(produceId);
    return found != _produceStartCountToday.end() ? found->second : 0;
}

void AppData::clearUserData() {
    parameter::user::Data::getInstance()->clear();
    resetGiftDate();
}

void AppData::resetGiftDate() { parameter::user::GiftManager::getInstance()->reset(); }

void AppData::requestDAU() const { DauRequest::request(s_dauUrl, api::getOSValue(), _deviceId); }

void AppData::setAppealGoodsParams(const std::vector<VariantValue>& values) {
    for (const VariantValue& value : values) {
        const VariantMap& map = value.asMap();
        if (map.at("gt").asInt() == GOODS_TYPE_SPECIAL) {
            setSpecialGoodsParam(map);
            continue;
        }
        const int goodsId = map.at("gi").asInt();
        const bool isKnown = std::any_of(_appealGoodsList.begin(), _appealGoodsList.end(),
                                         [goodsId](const auto& goods) { return goods->goodsId == goodsId; });
        if (!isKnown) _appealGoodsList.push_back(readAppealGoods(map));
    }
    std::stable_sort(_appealGoodsList.begin(), _appealGoodsList.end(),
                     [](const auto& a, const auto& b) { return a->displayId > b->displayId; });
}

void AppData::setSpecialGoodsParam(const VariantMap& map) {
    const auto goods = std::make_shared<Goods>();
    goods->read(map);
    goods->goodsType = GOODS_TYPE_SPECIAL;
    goods->priceType = PriceType::MONEY;
    goods->remainingTermEnd.reset();
    _specialGoods = goods;
}

void AppData::setHomePopup(const std::vector<VariantValue>& values) {
    const int lastShownId = getUserKVS()->getIntegerForKey(KEY_MAX_HOME_POPUP_ID, 0);
    for (const VariantValue& value : values)
        if (value.asMap().at("homePopupId").asInt() > lastShownId) _homePopups.emplace_back(value.asMap());
    std::stable_sort(_homePopups.begin(), _homePopups.end(),
                     [](const auto& a, const auto& b) { return a.displayId < b.displayId; });
}

}  // namespace talvek
