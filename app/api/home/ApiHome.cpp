#include "app/api/home/ApiHome.h"

#include "app/AppData.h"
#include "app/parameter/ChampionshipDeckStore.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/GiftManager.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Api/Api.h"
#include "lib/Assert.h"
#include "lib/Events.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"
#include "lib/cc/json/Json.h"

namespace talvek::api {

namespace {

namespace master = parameter::master;
namespace user = parameter::user;
using parameter::EventManager;

constexpr auto KEY_GUILD_KNOWN = "api::HomeInfoGet::KEY_GUILD_KNOWN";
constexpr auto KEY_PRODUCE_LAST_FOCUS_DATETIME = "KEY_PRODUCE_LAST_FOCUS_DATETIME";
constexpr int BEGINNERS_COURSE = 1;
constexpr auto KEY_UNSEEN_NEWS = "HomeInfoGet::KEY_UNSEEN_NEWS";
// By `HomeInfo::News`: the names in the answer, and that of the guild's, which the device finds out.
constexpr const char* NEWS[] = {"loginBonus", "isInGuild", "pvpReward", "pvpEventReward", "helperReward"};

int64_t now() { return UnixTime::getInstance()->getUnixTime(); }

// A record for each map of the list.
template <class Read>
auto readList(const VariantValue& list, Read read) {
    std::vector<decltype(read(VariantMap()))> records;
    for (const VariantValue& entry : list.asVector()) records.push_back(read(entry.asMap()));
    return records;
}

// --- What the screen shows.

master::Reward readReward(const VariantMap& map) {
    master::Reward reward;
    reward.count = map.at("count").asInt();
    reward.giftId = map.at("giftId").asInt();
    reward.giftType = master::GiftType(map.at("giftType").asInt());
    return reward;
}

user::HomeBanner readBanner(const VariantMap& map) { return user::HomeBanner(map); }

user::GachaFooterInfo readGachaFooterInfo(const VariantMap& map) {
    return {map.at("rareGachaId").asInt(), map.at("gachaFooterImagePath").asString()};
}

user::HomeButtonBadge readButtonBadge(const VariantMap& map) {
    return {map.at("homeButtonBadgeId").asInt(), map.at("homeButtonType").asInt(), map.at("displayId").asInt(),
            map.at("readManageFlag").asBool(), map.at("resourcePath").asString()};
}

std::pair<int, std::string> readProduceBadge(const VariantMap& map) {
    return {map.at("produceId").asInt(), map.at("badgeImagePath").asString()};
}

user::ProduceBeginnerEvent readBeginnerEvent(const VariantMap& map) {
    return {map.at("bannerId").asInt(), map.at("count").asInt(), map.at("giftId").asInt(), map.at("giftType").asInt(),
            map.at("lapsCount").asInt()};
}

VariantMap loadNews() {
    const ByteBuffer kept = AppData::getUserKVS()->getDataForKey(KEY_UNSEEN_NEWS, {});
    return kept.size() > 0 ? Json::valueFromMsgPack(kept).asMap() : VariantMap();
}

void saveNews(const VariantMap& news) { AppData::getUserKVS()->setDataForKey(KEY_UNSEEN_NEWS, Json::buildMsgPackData(news)); }

void readNews(const VariantMap& news, HomeInfo& info) {
    info.hasJoinedGuild = news.has("isInGuild") && news.at("isInGuild").asBool();
    info.hasLostGuild = news.has("isInGuild") && !news.at("isInGuild").asBool();
    if (const VariantMap& map = news.at("pvpReward").asMap(); !map.empty())
        info.pvpReward = user::PvpReward{map.at("pvpTitleId").asInt(), readList(map.at("rewards"), readReward)};
    if (const VariantMap& map = news.at("pvpEventReward").asMap(); !map.empty()) {
        info.championshipReward = user::ChampionshipReward{map.at("eventId").asInt(), map.at("battlePoint").asInt(),
                                                           map.at("rank").asInt(), readList(map.at("rewards"), readReward)};
    }
    if (const VariantMap& map = news.at("helperReward").asMap(); !map.empty())
        info.helperReward = {map.at("prc").asInt(), map.at("phc").asInt(), map.at("brc").asInt(), map.at("bhc").asInt()};
}

HomeInfo readInfo(const VariantMap& answer) {
    HomeInfo info;
    if (answer.has("homeBanners")) info.banners = readList(answer.at("homeBanners"), readBanner);
    if (answer.has("gachaFooterInfos")) info.gachaFooterInfos = readList(answer.at("gachaFooterInfos"), readGachaFooterInfo);
    if (answer.has("missionRewardCount")) info.missionRewardCount = answer.at("missionRewardCount").asInt();
    info.buttonBadges = readList(answer.at("homeButtonBadges"), readButtonBadge);
    info.produceBadges = readList(answer.at("produceHomeBadges"), readProduceBadge);
    info.produceBeginnerEvent = readBeginnerEvent(answer.at("activeEvent").asMap().at("produceBeginnerEvent").asMap());
    return info;
}

// --- What the player's data learns.

void bookGuild(const VariantMap& answer, VariantMap& news) {
    // An account that came from another device may have been in its guild for long.
    const bool wasKnown = AppData::getUserKVS()->getBoolForKey(KEY_GUILD_KNOWN, false);
    if (!wasKnown) AppData::getUserKVS()->setBoolForKey(KEY_GUILD_KNOWN, true);
    const bool isMember = answer.has("userGuildHomeInfo");
    const VariantMap& guild = answer.at("userGuildHomeInfo").asMap();
    const int64_t guildId = guild.at("gi").asLong();
    if (guildId != player().getGuildId()) {
        if (wasKnown || !isMember) news["isInGuild"] = isMember;
        isMember ? player().setGuildId(guildId) : player().clearGuildData();
    }
    if (isMember) player().guildRoleId = guild.at("ri").asInt();
}

void bookBoosters(const VariantVector& boosters) {
    player().boosters.clear();
    for (const VariantValue& entry : boosters) {
        const VariantMap& map = entry.asMap();
        player().addBooster(map.at("itemId").asInt(), master::BoosterType(map.at("boosterType").asInt()),
                            map.at("startDatetime").asLong(), map.at("endDatetime").asLong());
    }
}

// A course that the operators push comes first, once.
void bookProduceFocus(const VariantVector& badges) {
    LocalStorage& store = *AppData::getUserKVS();
    for (const VariantValue& entry : badges) {
        const VariantMap& map = entry.asMap();
        const bool isNew = store.getLongForKey(KEY_PRODUCE_LAST_FOCUS_DATETIME, 0) < map.at("startDatetime").asLong();
        if (!map.at("focusFlag").asBool() || !isNew) continue;
        store.setIntegerForKey(user::KEY_PRODUCE_ID, map.at("produceId").asInt());
        store.setLongForKey(KEY_PRODUCE_LAST_FOCUS_DATETIME, now());
    }
}

void bookThemeEvent(const VariantValue& value) {
    std::unique_ptr<parameter::ThemeEventInfo> info;
    if (!value.isNull()) {
        info = std::make_unique<parameter::ThemeEventInfo>();
        info->themeEvent = rules().findThemeEventByEventId(value.asMap().at("eventId").asInt());
        info->alreadyReadNovel = value.asMap().at("alreadyReadNovelFlag").asBool();
    }
    EventManager::getInstance()->setActiveThemeEventInfo(std::move(info));
}

void bookChampionship(const VariantValue& value) {
    EventManager& events = *EventManager::getInstance();
    if (value.isNull()) {
        if (events.championshipInfo) events.championshipInfo->event = nullptr;
        return;
    }
    if (!events.championshipInfo) events.championshipInfo = std::make_unique<parameter::ChampionshipInfo>();
    if (!events.championshipInfo->event) events.championshipInfo->setParam(value.asMap());
    parameter::restoreChampionshipAttackDecks();
}

void bookEvents(const VariantMap& events) {
    if (events.has("produceBeginnerEvent")) AppData::getUserKVS()->setIntegerForKey(user::KEY_PRODUCE_ID, BEGINNERS_COURSE);
    bookThemeEvent(events.at("themeEvent"));
    bookChampionship(events.at("pvpEvent"));
}

void bookNews(const VariantMap& answer, HomeInfo& info) {
    VariantMap news = loadNews();
    for (const char* const name : NEWS)
        if (answer.has(name)) news[name] = answer.at(name);
    bookGuild(answer, news);
    saveNews(news);
    if (news.has("loginBonus")) player().setLoginBonus(news.at("loginBonus").asMap());
    readNews(news, info);
}

void book(const VariantMap& answer, HomeInfo& info) {
    bookNews(answer, info);
    user::GiftManager::getInstance()->giftCount = answer.at("giftCount").asInt();
    Engine::getInstance()->dispatcher()->dispatchAlways(event::GIFTS_CHANGED);
    bookBoosters(answer.at("iuserBoosters").asVector());
    bookProduceFocus(answer.at("produceHomeBadges").asVector());
    if (answer.has("activeEvent")) bookEvents(answer.at("activeEvent").asMap());
    if (answer.has("strengthBallQuestLeftClearCount"))
        appData()._boostQuestClearableCount = answer.at("strengthBallQuestLeftClearCount").asInt();
    AppData::getUserKVS()->setLongForKey(user::HomeBanner::KEY_LAST_HOME_VISIT_TIME, now());
}

}  // namespace

void HomeInfoGet::request(std::function<void(HomeInfo)> callback) {
    onAnswer({}, [callback = std::move(callback)](const VariantMap& answer) {
        HomeInfo info = readInfo(answer);
        book(answer, info);
        call(callback, std::move(info));
    });
    _onFailure = [this](const std::string&, VariantValue& response, int code) {
        _skipErrorHandler = true;
        if (!_failure) _failure = KeptFailure{response, code};
    };
    _mustBeHeard = true;
    ask("home/info/get", VariantMap());
}

void HomeInfoGet::forget(HomeInfo::News seen) {
    VariantMap news = loadNews();
    if (news.erase(NEWS[seen])) saveNews(news);
}

void HomeInfoGet::reportFailure() {
    if (!ASSERTED(_failure)) return;
    KeptFailure failure = *std::exchange(_failure, std::nullopt);
    // Its token was taken when it came, and later answers may have brought newer ones.
    failure.response.mutableMap().erase("t");
    // The next one is told at once.
    _onFailure = nullptr;
    call(Api::getInstance()->_errorHandler, this, failure.response, failure.code);
}

}  // namespace talvek::api
