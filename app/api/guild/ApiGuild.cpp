/*
 * Builds the parameters for the guild requests that need more than an id or two, and sends them.
 * Founding a guild and changing its settings share configParams, and a search by policy shares
 * policyParams with them. The results go to the callbacks that the caller has set, except for
 * requestSend, which reads its answer itself and shows the outcome through the functions in
 * screens.
 */
#include "app/api/guild/ApiGuild.h"

#include <cstdlib>

#include "app/api/Screens.h"
#include "app/parameter/GuildConfig.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "engine/base/Text.h"
#include "lib/Localized.h"

namespace talvek::api {

namespace {

// The ids become text because they serve as keys: choice 7 for policy 3 is sent as "3": 7.
VariantMap policyParams(const std::map<int, int>& choices) {
    VariantMap params;
    for (const auto& [policyId, choiceId] : choices) params[std::to_string(policyId)] = choiceId;
    return params;
}

// Sends only what is set. An empty text or a 0 means "not given" and is left out, so a setting
// can't be cleared to empty this way.
VariantMap configParams(const parameter::GuildConfig& config) {
    VariantMap params;
    if (!config.guildName.empty()) params["guildName"] = config.guildName;
    if (!config.introduction.empty()) params["introduction"] = config.introduction;
    if (!config.memberComment.empty()) params["memberComment"] = config.memberComment;
    // The icon goes out as a pair or not at all: type 2 with id 0 sends neither.
    if (config.iconType != 0 && config.iconId != 0) {
        params["iconType"] = config.iconType;
        params["iconId"] = config.iconId;
    }
    if (!config.policies.empty()) params["policyChangeInfo"] = policyParams(config.policies);
    return params;
}

// A guild id of 0 stands for no guild.
bool isMember() { return player().getGuildId() != 0; }

void tellJoined(int64_t guildId) {
    // The id is stored before any screen opens, so that isMember already holds when the guild's
    // screen asks for news.
    player().setGuildId(guildId);
    call(screens.showJoinedGuild, [] { call(screens.goToGuild); });
}

void tellRequested(int requestCount) {
    using parameter::master::GuildConfig;
    const VariantValue limit = rules().getGuildConfigValue(GuildConfig::ConfigType::MAX_JOIN_REQUESTS);
    Notice notice;
    notice.title = localized(Localized::CONFIRM);
    notice.text = "이 길드에 가입 신청했습니다.";
    // Shows how many more guilds can be asked: with a limit of 5 and 2 requests made, it says 3.
    notice.subText = format("※앞으로 남은 %d길드에 신청 가능합니다.", limit.asInt() - requestCount);
    notice.buttons = {Notice::confirmButton()};
    call(screens.show, notice);
}

}  // namespace

void Guild::build(const parameter::GuildConfig& config) { request("guild/establishment/", configParams(config)); }

void Guild::setConfig(int64_t guildId, const parameter::GuildConfig& config) {
    VariantMap params = configParams(config);
    params["guildId"] = guildId;
    request("guild/setting/change/", std::move(params));
}

void Guild::log(int64_t guildId, int64_t lastReadLogLoggingDatetime) {
    ask("guild/log/list/", VariantMap{{"guildId", guildId}, {"lastReadLogLoggingDatetime", lastReadLogLoggingDatetime}});
}

void Guild::noticeInfo(const char* name, int64_t time, bool force) {
    // A player without a guild sends nothing unless forced, so no callback follows either.
    if (force || isMember()) askQuietly("guild/notice/info/", VariantMap{{name, time}});
}

void Guild::noticeInfos(const std::vector<std::pair<const char*, int64_t>>& times) {
    // The names become the parameters' keys, so one request asks about several times at once.
    if (isMember()) askQuietly("guild/notice/info/", VariantMap(times.begin(), times.end()));
}

void Guild::askQuietly(const char* api, VariantMap&& params) {
    enabledTouchGuard(false);
    // Takes the place of any failure handler that the caller has set. It marks the error as one to
    // skip when the failure arrives, which keeps a background question from disturbing the player.
    _onFailure = [this](const std::string&, VariantValue&, int) { _skipErrorHandler = true; };
    ask(api, std::move(params));
}

void Guild::listByPolicy(const std::map<int, int>& conditions) {
    ask("guild/search/policy/", VariantMap{{"searchPolicyConditionInfo", policyParams(conditions)}});
}

void Guild::memberRole(int64_t guildId, int64_t targetUserId, int roleId) {
    request("guild/member/role/setting/", VariantMap{{"guildId", guildId}, {"targetUserId", targetUserId}, {"roleId", roleId}});
}

void Guild::requestSend(int64_t guildId) {
    onAnswer({}, [](const VariantMap& answer) {
        // The key's presence alone decides: with it the player is a member at once, without it the
        // request is waiting and the answer carries the number of requests made.
        if (answer.has("joinedGuildId")) return tellJoined(answer.at("joinedGuildId").asLong());
        tellRequested(answer.at("joinRequestGuildCount").asInt());
    });
    send("guild/request/send/", guildId);
}

void Guild::inviteSend(int64_t guildId, int64_t targetUserId, const std::string& inviteMessage) {
    request("guild/invite/send/",
            VariantMap{{"guildId", guildId}, {"targetUserId", targetUserId}, {"inviteMessage", inviteMessage}});
}

void Guild::chatList(int64_t guildId, int64_t lastReadChatSendDatetime, bool isGetPast) {
    ask("guild/chat/list/",
        VariantMap{{"guildId", guildId}, {"lastReadChatSendDatetime", lastReadChatSendDatetime}, {"isGetPast", isGetPast}});
}

void Guild::chatSend(int64_t guildId, const std::string& message) {
    ask("guild/chat/send/", VariantMap{{"guildId", guildId}, {"message", message}});
}

void Guild::chatSendBattleCharacter(int64_t guildId, int64_t userBattleCharacterId) {
    ask("guild/chat/battlecharacter/send/", VariantMap{{"guildId", guildId}, {"userBattleCharacterId", userBattleCharacterId}});
}

}  // namespace talvek::api
