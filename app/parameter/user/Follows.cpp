/*
 * Searches the followed players by id and removes them. A pointer from `findFollowUser` goes into
 * the vector itself, so adding or removing players can make it invalid.
 */
#include "app/parameter/user/Follows.h"

#include <algorithm>

namespace talvek::parameter::user {

FollowUser* Follows::findFollowUser(int64_t userId) {
    const auto found =
        std::find_if(followUsers.begin(), followUsers.end(), [=](const FollowUser& user) { return user.userId == userId; });
    return found != followUsers.end() ? &*found : nullptr;
}

// The day's count rises even if the player isn't in the list.
void Follows::deleteFollowUser(int64_t userId) {
    if (const FollowUser* user = findFollowUser(userId)) followUsers.erase(followUsers.begin() + (user - followUsers.data()));
    ++todaysFollowReleaseCount;
}

}  // namespace talvek::parameter::user
