#pragma once

#include <vector>

#include "app/parameter/GuildPeople.h"
#include "app/parameter/master/GuildTables.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// A role with how many have it.
class GuildRoleButton : public BuilderPart {
public:
    bool init() override;
    void setGuildRole(const parameter::master::GuildRole& role, int memberCount);
    void setMemberCount(int count);
    const parameter::master::GuildRole& getRole() const { return _role; }
    bool isFull() const { return _role.capacity <= _memberCount; }

    std::function<void(GuildRoleButton* button)> _tapCallback;

private:
    parameter::master::GuildRole _role;
    int _memberCount = 0;
};

// Gives a member another role, the master's too, or removes them from the guild.
class GuildRoleSetting : public PopupFrame {
public:
    bool init(int64_t guildId);
    void setup(const std::vector<parameter::master::GuildRole>& roles, const std::vector<parameter::GuildMember>& members,
               int64_t userId);

    // With the member's new role. The player's own is in the player's data by then.
    std::function<void(int roleId)> _roleChangedCallback;
    std::function<void(int64_t userId)> _removedCallback;

private:
    void chooseRole(const GuildRoleButton& button);
    void askToHandOver(const parameter::master::GuildRole& role);
    // What "yes" does. `ownRoleId` is the player's role afterwards.
    ButtonCallback roleSender(int roleId, int ownRoleId);
    void onForcedLeaveButtonTapped();

    int64_t _guildId = 0;
    parameter::GuildMember _member;
};

}  // namespace talvek::parts
