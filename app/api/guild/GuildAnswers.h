#pragma once

#include <memory>
#include <vector>

#include "app/parameter/ChatData.h"
#include "app/parameter/GuildBasicInfo.h"
#include "app/parameter/GuildConfig.h"
#include "app/parameter/GuildPeople.h"

namespace talvek::api {

// What the answers to `Guild` hold.

struct GuildPage {
    struct Rank {
        std::string name;
        int roleId;
        int characterId;
    };
    parameter::GuildBasicInfo info;
    // With a choice for every active policy.
    parameter::GuildConfig config;
    // The best first.
    std::vector<Rank> ranking;
};
GuildPage readGuildPage(const VariantValue& answer);

// Its times are in seconds, and 0 in the lists that have none.
struct ListedGuild {
    parameter::GuildBasicInfo info;
    int64_t requestTime = 0;
    int64_t invitedTime = 0;
    std::string inviteMessage;
};
std::vector<ListedGuild> readGuildList(const VariantValue& answer);
// 0 if it names none.
int64_t readFoundedGuildId(const VariantValue& answer);

std::vector<parameter::GuildMember> readGuildMembers(const VariantValue& answer);
std::vector<parameter::InvitedUser> readInvitedUsers(const VariantValue& answer);
std::vector<parameter::receivingRequestUser> readApplicants(const VariantValue& answer);

struct GuildLogEntry {
    int64_t milliseconds;
    std::string text;
};
// The oldest first.
std::vector<GuildLogEntry> readGuildLog(const VariantValue& answer);

struct GuildUnread {
    // The names under which `Guild::noticeInfo` takes the times of the last reading.
    static constexpr auto JOIN_REQUESTS = "joinRequestLastReadTime", MEMBERS = "memberListLastReadTime",
                          POSTS = "bbsLastReadTime", INVITATIONS = "invitedLastReadTime";
    int joinRequests, members, posts, invitations;
    // The player's by now, or 0; -1 where the server doesn't say.
    int64_t guildId;
};
GuildUnread readGuildUnread(const VariantValue& answer);

struct GuildBoardPage {
    struct Record {
        int64_t milliseconds;
        // Null for a kind that is unknown, or that lacks values.
        std::shared_ptr<parameter::ChatData> item;
    };
    std::string memberComment;
    // The newest first.
    std::vector<Record> records;
};
GuildBoardPage readGuildBoard(const VariantValue& answer);

}  // namespace talvek::api
