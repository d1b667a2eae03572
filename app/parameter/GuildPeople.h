#pragma once

#include <cstdint>
#include <string>

namespace talvek::parameter {

// What every list of a guild says of a player.
struct GuildUser {
    int64_t userId = 0;
    std::string name;
    int32_t level = 0;
    int32_t pvpRate = 0;
    // The master character of their battle leader.
    int32_t leaderCharacterId = 0;
};

struct GuildMember : GuildUser {
    int32_t roleId = 0;
    int64_t secondsSinceLogin = 0;
    int64_t secondsSinceJoining = 0;
    // Of the chat; 0 while offline.
    int32_t channel = 0;
};

struct InvitedUser : GuildUser {
    int64_t invitedTime = 0;
    // False once it is cancelled.
    bool isInvited = true;
};

// Somebody who asks to join.
struct receivingRequestUser : GuildUser {
    int64_t requestTime = 0;
};

}  // namespace talvek::parameter
