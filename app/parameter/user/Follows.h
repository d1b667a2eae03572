#pragma once

#include <unordered_set>
#include <vector>

#include "app/parameter/user/FollowUser.h"

namespace talvek::parameter::user {

// The players that this one follows or has blocked.
class Follows {
public:
    // Since the last download.
    bool followListLoaded = false;
    std::vector<FollowUser> followUsers;
    int32_t todaysFollowReleaseCount = 0;
    std::unordered_set<int64_t> blockUserIds;

    FollowUser* findFollowUser(int64_t userId);
    void addFollowUser(FollowUser&& user) { followUsers.push_back(std::move(user)); }
    // Counts as one of the day's releases.
    void deleteFollowUser(int64_t userId);
    void clearFollowUserList() { followUsers.clear(); }

    bool isBlock(int64_t userId) const { return blockUserIds.count(userId) > 0; }
    void addBlock(int64_t userId) { blockUserIds.insert(userId); }
    void removeBlock(int64_t userId) { blockUserIds.erase(userId); }
};

}  // namespace talvek::parameter::user
