/*
 * Keeps the player's credentials, session and guild in memory and, except for the session, in the
 * local storage. The user id is stored as a plain number, the uuid and signature enciphered with
 * `s_credentialKey`, which must be the same for writing and reading. The guild's id and the three
 * read dates are loaded at the first request and answered from memory from then on.
 */
#include "app/parameter/user/Account.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Forgetting.h"
#include "lib/Assert.h"
#include "lib/Cipher.h"
#include "lib/LocalStorage.h"

namespace talvek::parameter::user {

namespace {
// Say nothing of what they hold. Stored accounts depend on them.
constexpr auto KEY_USER_ID = "qV7mXw2KtR9dLs4Zp";
constexpr auto KEY_UUID = "hN3yTfB8vQ6kWc1JrE5uGz0MxPa7Ds2L";
constexpr auto KEY_SIGNATURE = "Yb4RnK9eSj1VtH6oCq8FwXm3ZlU5iGd7";
constexpr auto KEY_GUILD_ID = "KEY_GUILD_ID";
// The `Data::` is part of the stored key. Without it the dates on a device would no longer be
// found.
constexpr auto KEY_GUILD_LAST_MEMBERLIST_DATETIME = "Data::KEY_GUILD_LAST_MEMBERLIST_DATETIME";
constexpr auto KEY_GUILD_LAST_REQUESTED_DATETIME = "Data::KEY_GUILD_LAST_REQUESTED_DATETIME";
constexpr auto KEY_GUILD_LAST_INVITED_DATETIME = "Data::KEY_GUILD_LAST_INVITED_DATETIME";

void writeCredential(const char* key, const std::string& text) {
    // The 0 byte at the end lets an empty text be enciphered too.
    LocalStorage::getInstance()->setDataForKey(key, Cipher::encipher(text.c_str(), text.size() + 1, Account::s_credentialKey));
}

// What can't be read leaves the text as it is.
void readCredential(const char* key, std::string& text) {
    const ByteBuffer data = Cipher::decipher(LocalStorage::getInstance()->getDataForKey(key, {}), Account::s_credentialKey);
    if (data.isNull()) return;
    // Cuts at the 0 byte that `writeCredential` added, or takes all the bytes if there is none.
    text.assign(data.bytes(), std::find(data.bytes(), data.bytes() + data.size(), 0));
}

// A negative `cached` was not read yet.
int64_t readOnce(const char* key, int64_t& cached) {
    // A key that isn't stored gives 0, which is no longer negative, so the storage isn't asked
    // again.
    if (cached < 0) cached = LocalStorage::getInstance()->getLongForKey(key, 0);
    return cached;
}

void writeChange(const char* key, int64_t& cached, int64_t value) {
    // Loads the stored value first, so the -1 of an unread cache is never what gets compared. With
    // 500 stored, setting 500 writes nothing.
    if (readOnce(key, cached) == value) return;
    cached = value;
    LocalStorage::getInstance()->setLongForKey(key, value);
}
}  // namespace

std::string Account::s_credentialKey;

void Account::setAuthId(int64_t userId, const std::string& uuid, const std::string& signature) {
    auth.userId = userId;
    auth.uuid = uuid;
    auth.signature = signature;
    // The account is in `auth` by now, so without a key it still serves this process.
    if (!ASSERTED(!s_credentialKey.empty())) return;
    LocalStorage::getInstance()->setLongForKey(KEY_USER_ID, userId);
    writeCredential(KEY_UUID, uuid);
    writeCredential(KEY_SIGNATURE, signature);
}

bool Account::readAuthId() {
    auth.userId = LocalStorage::getInstance()->getLongForKey(KEY_USER_ID, 0);
    readCredential(KEY_UUID, auth.uuid);
    readCredential(KEY_SIGNATURE, auth.signature);
    return auth.userId > 0 && !auth.uuid.empty() && !auth.signature.empty();
}

void Account::setSession(const std::string& sessionKey, const std::string& expireDatetime) {
    auth.sessionKey = sessionKey;
    auth.expireDatetime = expireDatetime;
}

void Account::setGuildId(int64_t guildId) {
    // Compared before the assignment and through the getter: after a restart the stored guild
    // counts, and naming the same one again keeps the board.
    if (guildId != getGuildId()) forgetGuildBoard();
    _guildId = guildId;
    LocalStorage::getInstance()->setLongForKey(KEY_GUILD_ID, guildId);
}

int64_t Account::getGuildId() const { return readOnce(KEY_GUILD_ID, _guildId); }

bool Account::hasMasterAuthority() const {
    if (getGuildId() == 0) return false;
    const int masterRoleId = rules().getGuildConfigValue(master::GuildConfig::ConfigType::MASTER_ROLE).asInt();
    // The role's own id is enough, even without a row for it. Another role needs both rows and the
    // same authority group: if the master role is in group 10, a second role in group 10 leads
    // too, and one in group 20 doesn't.
    if (guildRoleId == masterRoleId) return true;
    const master::GuildRole* own = rules().findGuildRole(guildRoleId);
    const master::GuildRole* masterRole = rules().findGuildRole(masterRoleId);
    return own && masterRole && own->guildAuthorityGroupId == masterRole->guildAuthorityGroupId;
}

// A `guildId` of 0 matches a player without a guild, but `hasMasterAuthority` then says no.
bool Account::hasMasterAuthorityForGuildId(int64_t guildId) const { return guildId == getGuildId() && hasMasterAuthority(); }

int64_t Account::getGuildMemberListReadDate() const {
    return readOnce(KEY_GUILD_LAST_MEMBERLIST_DATETIME, _guildMemberListReadDate);
}
// Takes an earlier time as well; callers that only want to move forward must compare first.
void Account::setGuildMemberListReadDate(int64_t time) {
    writeChange(KEY_GUILD_LAST_MEMBERLIST_DATETIME, _guildMemberListReadDate, time);
}
int64_t Account::getGuildLastRequestedDate() const {
    return readOnce(KEY_GUILD_LAST_REQUESTED_DATETIME, _guildLastRequestedDate);
}
void Account::setGuildLastRequestedDate(int64_t time) {
    writeChange(KEY_GUILD_LAST_REQUESTED_DATETIME, _guildLastRequestedDate, time);
}
int64_t Account::getGuildLastInvitedDate() const { return readOnce(KEY_GUILD_LAST_INVITED_DATETIME, _guildLastInvitedDate); }
void Account::setGuildLastInvitedDate(int64_t time) { writeChange(KEY_GUILD_LAST_INVITED_DATETIME, _guildLastInvitedDate, time); }

}  // namespace talvek::parameter::user
