#pragma once

#include <vector>

#include "app/parameter/GuildPeople.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace engine {
class TableView;
}

namespace talvek::parts {

// One member. A tap opens the profile.
class GuildMemberListCell : public BuilderPart {
public:
    bool init() override;
    void setGuildMemberData(const parameter::GuildMember& member, int rank);
    void updateRole();
    // Without a callback there is no button.
    void setSettingCallback(std::function<void()> callback);

private:
    parameter::GuildMember _member;
};

// All members of a guild, in the server's order.
class GuildMemberList : public PopupFrame {
public:
    bool init(int64_t guildId, bool mayEdit);
    void setMembers(std::vector<parameter::GuildMember> members);
    // A role was changed, or somebody removed.
    bool isChanged() const { return _isChanged; }

private:
    void fillRow(GuildMemberListCell& cell, int index);
    void openRoleSetting(int64_t userId);
    void setRole(int64_t userId, int roleId);
    void removeMember(int64_t userId);

    int64_t _guildId = 0;
    std::vector<parameter::GuildMember> _members;
    TableView* _table = nullptr;
    bool _mayEdit = false, _isChanged = false;
};

}  // namespace talvek::parts
