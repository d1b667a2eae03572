/*
 * Sends the requests about followed players and followers, and turns the short keys of the answers
 * into FollowUser records. Adding a player, loading the list and completing it change the player's
 * shared list, while followers and recommendations go only to the callback. GetFollowInfo can
 * complete only users that are in the list already, so it goes through GetFollowList::sendAfter,
 * which loads the list first if it isn't marked as loaded.
 */
#include "app/api/friend/ApiFollow.h"

#include "app/api/ApiUtil.h"
#include "app/parameter/SafeMap.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"

namespace talvek::api {

namespace {

using parameter::user::FollowUser;

// Reads what followed and recommended players have in common. Both leader characters are optional
// here and stay unset if their key is missing; isFollowed goes into the owner that they are
// converted with.
FollowUser readUser(const VariantMap& map, bool isFollowed) {
    FollowUser user;
    user.userId = map.at("ui").asLong();
    user.name = map.at("un").asString();
    user.level = map.at("ul").asInt();
    const Owner owner{user.userId, isFollowed};
    if (map.has("lpc")) user.leaderProduceCharacter = ApiUtil::convertToProduceCharacter(map.at("lpc").asMap(), owner);
    if (map.has("lbc")) user.leaderBattleCharacter = ApiUtil::convertToBattleCharacter(map.at("lbc").asMap(), owner);
    return user;
}

// Also copies the user's name into the leaders, which readUser leaves out. The null checks matter
// because either leader may be missing.
FollowUser readFollowed(const VariantMap& map) {
    FollowUser user = readUser(map, true);
    if (user.leaderProduceCharacter) user.leaderProduceCharacter->userName = user.name;
    if (user.leaderBattleCharacter) user.leaderBattleCharacter->userName = user.name;
    return user;
}

// Unlike readUser, this takes "lpc" without asking whether it is there, and it never fills the
// battle character.
FollowUser readFollower(const VariantMap& map) {
    FollowUser user;
    user.userId = map.at("ui").asLong();
    user.name = map.at("un").asString();
    user.level = map.at("ul").asInt();
    user.leaderProduceCharacter = ApiUtil::convertToProduceCharacter(map.at("lpc").asMap(), {user.userId});
    return user;
}

}  // namespace

void AddFollow::request(int64_t targetUserId, const std::function<void()>& onAdded) {
    onAnswer({"fdi"}, [onAdded](const VariantMap& answer) {
        const VariantMap& map = answer.at("fdi").asMap();
        FollowUser user = readFollowed(map);
        // These values come with the answer to an addition. For users loaded by GetFollowList,
        // some of them arrive later through GetFollowInfo.
        user.totalProduceCompleteCount = map.at("tpcc").asInt();
        user.followCount = map.at("fc").asInt();
        user.followerCount = map.at("ferc").asInt();
        user.etfll = map.at("etfll").asLong();
        user.ch = map.at("ch").asInt();
        user.pRate = map.at("pRate").asInt();
        user.pep = map.at("pep").asInt();
        player().addFollowUser(std::move(user));
        call(onAdded);
    });
    ApiHttp::request("follow/add", VariantMap{{"targetUserId", targetUserId}});
}

void ReleaseFollow::request(int64_t targetUserId, const std::function<void()>& onReleased) {
    onAnswer({}, [onReleased](const VariantMap&) { call(onReleased); });
    ApiHttp::request("follow/release", VariantMap{{"targetUserId", targetUserId}});
}

void FollowFollowerCountGet::request(const std::function<void(int, int)>& onCounts) {
    onAnswer({"followCount", "followerCount"}, [onCounts](const VariantMap& answer) {
        call(onCounts, answer.at("followCount").asInt(), answer.at("followerCount").asInt());
    });
    ask("follow/follower/count/get", VariantMap());
}

void GetFollowList::request(const std::function<void()>& onLoaded) {
    onAnswer({}, [onLoaded](const VariantMap& answer) {
        // Another request may have filled it meanwhile.
        player().clearFollowUserList();
        for (const VariantValue& entry : answer.at("fdil").asVector()) {
            // The check below needs both the key and the converted result: a user who has no "lbc"
            // at all stays in the list, and only one whose "lbc" could not be converted is
            // dropped.
            FollowUser user = readFollowed(entry.asMap());
            // A fighter that this version of the game doesn't know.
            if (entry.asMap().has("lbc") && !user.leaderBattleCharacter) continue;
            player().addFollowUser(std::move(user));
        }
        // Set only after the list is filled, since sendAfter takes it as leave to send at once.
        player().followListLoaded = true;
        call(onLoaded);
    });
    ask("follow/list/get", VariantMap());
    player().clearFollowUserList();
}

void GetFollowList::sendAfter(ApiHttp* needing, const std::function<void()>& send) {
    if (player().followListLoaded) return send();
    GetFollowList* const list = create();
    // The handlers are copied now, so the caller has to set them on the needing request before
    // this call; later changes don't reach the list's request.
    list->_onFailure = needing->_onFailure;
    list->_onGivenUp = needing->_onGivenUp;
    // The reference keeps the needing request alive while the list loads. Its send function may
    // hold just a bare pointer to it, as the one from GetFollowInfo does.
    list->request([kept = RefPtr<ApiHttp>(needing), send] { send(); });
}

void GetFollowInfo::request(const std::function<void(const std::vector<FollowUser>&, int)>& onInfo) {
    onAnswer({"fil"}, [onInfo](const VariantMap& answer) {
        std::vector<FollowUser> users;
        for (const VariantValue& entry : answer.at("fil").asVector()) {
            const VariantMap& map = entry.asMap();
            // Points into the player's own list, so the values are written there first and the
            // completed user is then copied. A user whom the list lacks is skipped. With 1, 2 and
            // 3 in the list and an answer that names 3, 1 and 9, the new list is 3, 1.
            FollowUser* const user = player().findFollowUser(map.at("ui").asLong());
            if (!user) continue;
            user->pRate = map.at("pRate").asInt();
            user->pep = map.at("pep").asInt();
            user->ch = map.at("ch").asInt();
            user->etfll = map.at("etfll").asLong();
            users.push_back(*user);
        }
        // Whoever is missing has removed the player from their followers.
        player().followUsers = users;
        call(onInfo, users, answer.at("ferc").asInt());
    });
    GetFollowList::sendAfter(this, [this] { request(); });
}

void GetFollower::request(int groupIndex, const std::function<void(const std::vector<FollowUser>&)>& onList) {
    onAnswer({"fil"}, [onList](const VariantMap& answer) {
        std::vector<FollowUser> users;
        for (const VariantValue& entry : answer.at("fil").asVector()) users.push_back(readFollower(entry.asMap()));
        call(onList, users);
    });
    request(groupIndex);
}

void GetFollowRecommend::request(const std::function<void(std::vector<FollowUser>&)>& onList) {
    onAnswer({"fril"}, [onList](const VariantMap& answer) {
        std::vector<FollowUser> users;
        for (const VariantValue& entry : answer.at("fril").asVector()) users.push_back(readUser(entry.asMap(), false));
        // The callback gets a reference to a local list that it may change or move from, but must
        // not keep.
        call(onList, users);
    });
    ask("follow/recommend/list/get", VariantMap());
}

}  // namespace talvek::api
