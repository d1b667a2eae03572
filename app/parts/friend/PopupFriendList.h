#pragma once

#include <vector>

#include "app/parameter/user/FollowUser.h"
#include "app/parts/common/TabFriend.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "lib/cc/CustomListView.h"
#include "lib/platform/Keyboard.h"

namespace talvek::parts {

class CellFriend;

// Whom the player follows, who follows the player, a search by ID, and whom the server recommends. Each tab asks the server
// when it is first seen. Whatever happens to a player shows on all tabs.
class PopupFriendList : public PopupFrame {
public:
    using FriendTabType = TabFriend::FriendTabType;
    using FollowUser = parameter::user::FollowUser;

    static PopupFriendList* create() { return make<PopupFriendList>(); }
    bool init() override;
    void setTabType(FriendTabType type);
    // While there are more followers to be loaded.
    void update(float seconds) override;

private:
    void didOpen() override;
    static constexpr int TAB_COUNT = 4;
    // The search has none.
    struct Page {
        CustomListView* list = nullptr;
        std::vector<CellFriend*> cells;
        bool isRequested = false, isLoaded = false;
    };

    void createListView(FriendTabType type);
    void openTab(FriendTabType type);
    void requestFollowUsers();
    void requestFollowers();
    void requestRecommended();
    // For a request that was given up: back to the first tab, or out if that is empty too. The tab asks when it is opened again.
    std::function<void()> leaver(FriendTabType type);
    void showUsers(FriendTabType type, const std::vector<FollowUser>& users);
    void checkEmptyList();
    // Unless the tab lists the player already.
    void addCell(FriendTabType type, const FollowUser& user);
    void setUpCell(CellFriend* cell);

    // A player was followed or is no longer.
    void refresh(int64_t userId);
    void setFollowCountLabel();
    void setFollowerCountLabel();
    void openProfile(const CellFriend& cell);

    void copyUserId();
    void search();
    void showSearchInfo(const char* text, bool isFound);

    Page _pages[TAB_COUNT];
    FriendTabType _type = FriendTabType::FOLLOW;
    Keyboard _keyboard;
    CellFriend* _resultCell = nullptr;
    int _followerCount = 0;
    int _nextFollowerGroup = 0;
};

}  // namespace talvek::parts
