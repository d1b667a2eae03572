#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "app/parameter/user/FollowUser.h"
#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// Follows a player, who joins the player's list.
class AddFollow : public ApiHttp {
public:
    static AddFollow* create() { return make<AddFollow>(); }
    void request(int64_t targetUserId, const std::function<void()>& onAdded);
};

class ReleaseFollow : public ApiHttp {
public:
    static ReleaseFollow* create() { return make<ReleaseFollow>(); }
    // The caller takes the player off the list.
    void request(int64_t targetUserId, const std::function<void()>& onReleased);
};

// Removes somebody who follows the player. The caller sets the callbacks.
class ReleaseFollower : public ApiHttp {
public:
    static ReleaseFollower* create() { return make<ReleaseFollower>(); }
    void request(int64_t targetUserId) { ApiHttp::request("follower/release", VariantMap{{"targetUserId", targetUserId}}); }
};

class FollowFollowerCountGet : public ApiHttp {
public:
    static FollowFollowerCountGet* create() { return make<FollowFollowerCountGet>(); }
    void request(const std::function<void(int followCount, int followerCount)>& onCounts);
};

// Fills the list of followed players anew; it is empty until then.
class GetFollowList : public ApiHttp {
public:
    static GetFollowList* create() { return make<GetFollowList>(); }
    void request(const std::function<void()>& onLoaded);
    // Sends a request whose answer only names players of the list. If the home's start could not load it, that comes first,
    // and fails as the request would.
    static void sendAfter(ApiHttp* needing, const std::function<void()>& send);
};

// What the list doesn't say of the followed players.
class GetFollowInfo : public ApiHttp {
public:
    static GetFollowInfo* create() { return make<GetFollowInfo>(); }
    void request() { ask("follow/info/get", VariantMap()); }
    // Completes the player's list, which keeps only the users that the server names, and tells them.
    void request(const std::function<void(const std::vector<parameter::user::FollowUser>&, int followerCount)>& onInfo);
};

// A part of the list of those who follow the player.
class GetFollower : public ApiHttp {
public:
    static GetFollower* create() { return make<GetFollower>(); }
    void request(int groupIndex) { ask("follower/list/get", VariantMap{{"groupIndex", groupIndex}}); }
    void request(int groupIndex, const std::function<void(const std::vector<parameter::user::FollowUser>&)>& onList);
};

// Players to follow.
class GetFollowRecommend : public ApiHttp {
public:
    static GetFollowRecommend* create() { return make<GetFollowRecommend>(); }
    void request(const std::function<void(std::vector<parameter::user::FollowUser>&)>& onList);
};

}  // namespace talvek::api
