#pragma once

#include <cstdint>
#include <string>

#include "lib/Names.h"

namespace talvek::parameter::user {

// Who the player is: the profile, the credentials, and the guild. Credentials and guild outlive the process.
class Account {
public:
    struct Auth {
        int64_t userId = 0;
        std::string uuid;
        std::string signature;
        std::string sessionKey;
        // As the server wrote it.
        std::string expireDatetime;
    };

    // Enciphers the stored credentials. A setting of the build: the launch sets it before the first use.
    static std::string s_credentialKey;

    int64_t registerDatetime = 0;
    std::string name;
    // 0 when none was given.
    int64_t birthday = 0;
    Auth auth;
    // A master role's id.
    int32_t guildRoleId = 0;

    void setAuthId(int64_t userId, const std::string& uuid, const std::string& signature);
    // Whether this device knows an account; it is then in `auth`.
    bool readAuthId();
    // Only for this process.
    void setSession(const std::string& sessionKey, const std::string& expireDatetime);

    // 0 for none.
    void setGuildId(int64_t guildId);
    int64_t getGuildId() const;
    // Whether the player leads the guild, by the role or by one of the same rights.
    bool hasMasterAuthority() const;
    bool hasMasterAuthorityForGuildId(int64_t guildId) const;

    // How far the player has read: the member list, join requests to the guild, invitations to the player.
    int64_t getGuildMemberListReadDate() const;
    void setGuildMemberListReadDate(int64_t time);
    int64_t getGuildLastRequestedDate() const;
    void setGuildLastRequestedDate(int64_t time);
    int64_t getGuildLastInvitedDate() const;
    void setGuildLastInvitedDate(int64_t time);

protected:
    // What the storage holds; -1 before it was read.
    mutable int64_t _guildId = -1;
    mutable int64_t _guildMemberListReadDate = -1;
    mutable int64_t _guildLastRequestedDate = -1;
    mutable int64_t _guildLastInvitedDate = -1;
};

}  // namespace talvek::parameter::user
