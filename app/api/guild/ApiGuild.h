#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "lib/Api/ApiHttp.h"

namespace talvek::parameter {
class GuildConfig;
}

namespace talvek::api {

// All that the server does for guilds. One object sends one request, and the caller sets the callbacks, unless a line says
// otherwise.
class Guild : public ApiHttp {
public:
    static Guild* create() { return make<Guild>(); }

    void tutorialFinish() { request("tutorial/guild/", VariantMap()); }

    // --- The guild.

    void top(int64_t guildId) { ask("guild/top/", guildId); }
    void build(const parameter::GuildConfig& config);
    void setConfig(int64_t guildId, const parameter::GuildConfig& config);
    void dissolution(int64_t guildId) { send("guild/dissolution/", guildId); }
    void log(int64_t guildId, int64_t lastReadLogLoggingDatetime);
    // How much is new since those times, by name. A failure tells the player nothing. Unless forced, only members ask.
    void noticeInfo(const char* name, int64_t time, bool force);
    void noticeInfos(const std::vector<std::pair<const char*, int64_t>>& times);

    // --- Lists of guilds.

    void listByID(int64_t guildId) { ask("guild/search/id/", guildId); }
    void listByName(const std::string& guildName) { ask("guild/search/name/", VariantMap{{"guildName", guildName}}); }
    // By choices for policies.
    void listByPolicy(const std::map<int, int>& conditions);
    void listByRecommend() { ask("guild/list/recommend/", VariantMap()); }
    void listByFriend() { ask("guild/list/friend/", VariantMap()); }
    // Those that have invited the player.
    void listByInvite() { ask("guild/invite/receive/list/", VariantMap()); }

    // --- Members.

    void memberList(int64_t guildId) { ask("guild/member/list/", guildId); }
    void memberKick(int64_t guildId, int64_t targetUserId) { send("guild/member/forcedwithdraw/", guildId, targetUserId); }
    void memberLeave(int64_t guildId) { send("guild/member/leave/", guildId); }
    void memberRole(int64_t guildId, int64_t targetUserId, int roleId);

    // --- Requests to join: the player's own, and those that the guild gets.

    void requestSendList() { ask("guild/request/sent/list/", VariantMap()); }
    // Sets its own callback, which tells the player what came of it: some guilds take everybody at once.
    void requestSend(int64_t guildId);
    void requestCancel(int64_t guildId) { send("guild/request/cancel/", guildId); }
    void requestReceiveList(int64_t guildId) { ask("guild/request/receive/list/", guildId); }
    void requestApprove(int64_t guildId, int64_t targetUserId) { send("guild/request/approve/", guildId, targetUserId); }
    void requestDeny(int64_t guildId, int64_t targetUserId) { send("guild/request/deny/", guildId, targetUserId); }

    // --- Invitations: the guild's, and the player's answers.

    void inviteSendList(int64_t guildId) { ask("guild/invite/sent/list/", guildId); }
    void inviteRecommendList() { ask("guild/invite/recommend/list/", VariantMap()); }
    void inviteSend(int64_t guildId, int64_t targetUserId, const std::string& inviteMessage);
    void inviteCancel(int64_t guildId, int64_t targetUserId) { send("guild/invite/cancel/", guildId, targetUserId); }
    void inviteApprove(int64_t guildId) { send("guild/invite/approve/", guildId); }
    void inviteDeny(int64_t guildId) { send("guild/invite/deny/", guildId); }

    // --- The message board.

    // Messages after the given time, or those before it.
    void chatList(int64_t guildId, int64_t lastReadChatSendDatetime, bool isGetPast);
    void chatSend(int64_t guildId, const std::string& message);
    void chatSendBattleCharacter(int64_t guildId, int64_t userBattleCharacterId);

private:
    using ApiHttp::ask;
    void askQuietly(const char* api, VariantMap&& params);
    void ask(const char* api, int64_t guildId) { ask(api, VariantMap{{"guildId", guildId}}); }
    void send(const char* api, int64_t guildId) { request(api, VariantMap{{"guildId", guildId}}); }
    void send(const char* api, int64_t guildId, int64_t targetUserId) {
        request(api, VariantMap{{"guildId", guildId}, {"targetUserId", targetUserId}});
    }
};

}  // namespace talvek::api
