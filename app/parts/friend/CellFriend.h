#pragma once

#include <functional>

#include "app/parameter/user/FollowUser.h"
#include "app/parts/common/TabFriend.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Another player in the friend lists. Its buttons follow them, stop following or remove a follower.
class CellFriend : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "CellFriend";
    using FriendTabType = TabFriend::FriendTabType;

    static CellFriend* create() { return dynamic_cast<CellFriend*>(createFromFile("ccbi/parts/cell/CellFriend.ccbi")); }
    bool init() override;

    void setUserData(const parameter::user::FollowUser* user);
    int64_t getTargetUserId() const { return _user.userId; }
    // Which buttons there are.
    void setCellType(FriendTabType type);
    // Whether the player can still follow them, and whether they follow the player.
    void setFollowEnable(bool enabled);
    bool isFollowEnable() const { return _isFollowEnable; }
    void setFollower(bool isFollower);

    // What `setUserData` shows, one by one. The channel takes the place of the last login.
    void setPvpRate(int value);
    void setLoginChannnel(int channel);
    void setElapsedTimeFromLastLogged(int64_t seconds);
    void setLoginInfoVisible(bool isOnline);

    // When the server has agreed to a change.
    std::function<void(CellFriend* cell)> _followChangedCallback;
    std::function<void()> _followerRemovedCallback;
    std::function<void(CellFriend* cell, Touch* touch)> _tapCallback;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void onTappedFollowBtn();
    void onTappedUnFollowBtn();
    void requestFollow(class PopupFrame* popup);
    void requestUnFollow();
    // And tells the owner.
    void changeFollowEnable(bool enabled);
    void requestFollowerRemoval();
    void openLeader() const;
    void enableButton(const char* member, bool enabled);

    parameter::user::FollowUser _user;
    FriendTabType _cellType = FriendTabType::FOLLOW;
    bool _isFollowEnable = false;
};

}  // namespace talvek::parts
