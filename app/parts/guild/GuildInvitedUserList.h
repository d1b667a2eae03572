#pragma once

#include <vector>

#include "app/parameter/GuildPeople.h"
#include "app/parameter/user/FollowUser.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "lib/platform/Keyboard.h"

namespace engine {
class TableView;
}

namespace talvek::parts {

// A player with the button that invites them, or takes that back. A tap opens the profile.
class GuildInvitedUserListCell : public BuilderPart {
public:
    static GuildInvitedUserListCell* create() { return make<GuildInvitedUserListCell>(); }
    bool init() override;
    void setInvitedUser(const parameter::InvitedUser& user);
    void setFollowUser(const parameter::user::FollowUser& user, bool invited);
    void setInvitedFlag(bool invited);
    int64_t getUserId() const { return _user.userId; }

    int64_t _guildId = 0;
    std::function<void(const parameter::InvitedUser& user)> _inviteChangedCallback;

private:
    void showStatus(const std::string& text, const Color4B& color);
    void onTappedButton();

    parameter::InvitedUser _user;
};

// Whom the guild has invited, and whom it might: those whom the player follows, or anybody by id.
class GuildInvitedUserList : public PopupFrame {
public:
    bool init() override;
    void setGuildId(int64_t guildId);
    void setInvitedUserList(std::vector<parameter::InvitedUser>&& users);
    void setMemberCount(int count, int max);

private:
    enum Tab { INVITED, FOLLOW, SEARCH };

    void setupTabs();
    void setupSearch();
    void setActiveTab(Tab tab);
    int rowCount() const;
    SceneNode* fillRow(int index, SceneNode* used);
    void requestFollowUsers();
    void onTappedSearchBtn();
    void showSearchInfo(const char* text, bool isFound);
    bool isInvitedUser(int64_t userId) const;
    void showRows();
    void noteInvitation(const parameter::InvitedUser& user);
    void showInviteCount();

    int64_t _guildId = 0;
    Tab _tab = INVITED;
    bool _isInvitedLoaded = false, _isFollowLoaded = false;
    std::vector<parameter::InvitedUser> _invitedUsers;
    // A copy: a profile above the list may change whom the player follows.
    std::vector<parameter::user::FollowUser> _followUsers;
    TableView* _tableView = nullptr;
    GuildInvitedUserListCell* _searchedCell = nullptr;
    Keyboard _keyboard;
    std::string _enteredId;
};

}  // namespace talvek::parts
