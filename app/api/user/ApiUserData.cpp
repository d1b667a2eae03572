/*
 * Fetches players' profiles and battle characters, and changes the player's own name and leaders.
 * Each `request` sets `_onSuccess` before anything is sent. The answer to a search goes through
 * `readUser`, which in turn uses `readBattleLeader`, to become one `FollowUser`. The two requests
 * that change something pass on only that they succeeded, and update no player data here.
 */
#include "app/api/user/ApiUserData.h"

#include "app/api/ApiUtil.h"
#include "app/api/friend/ApiFollow.h"
#include "app/parameter/SafeMap.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "lib/Assert.h"

namespace talvek::api {

namespace {

using parameter::user::BattleCharacter;
using parameter::user::FollowUser;

// The statuses are not part of the answer: those of this level stand for them.
constexpr int LEADER_LEVEL = 10;

// Null when the rules don't know the character. The profile then has no battle leader, just as
// when the answer names none.
std::shared_ptr<BattleCharacter> readBattleLeader(const VariantMap& map, int64_t userId) {
    const auto* const master = rules().findCharacterById(map.at("characterId").asInt());
    if (!master) return nullptr;
    const auto leader = std::make_shared<BattleCharacter>(master, LEADER_LEVEL);
    ApiUtil::setOwner(*leader, {userId});
    leader->name = map.at("name").asString();
    leader->rank = map.at("rank").asInt();
    leader->userBattleCharacterId = map.at("userBattleCharacterId").asLong();
    return leader;
}

// Most values lie in `userInfo`, but the last login and the channel are beside it in the response
// itself. The user id is the one that was asked for, not one read from the answer. Either leader
// may be absent, and its pointer then stays null.
std::shared_ptr<FollowUser> readUser(const VariantMap& response, int64_t userId) {
    const VariantMap& info = parameter::getSafeMap(response, "userInfo");
    const auto user = std::make_shared<FollowUser>();
    user->userId = userId;
    // Its character, rarity and level are all that the answer has.
    if (info.has("lpc")) user->leaderProduceCharacter = ApiUtil::convertToProduceCharacter(info.at("lpc").asMap(), {userId});
    if (info.has("lbc")) user->leaderBattleCharacter = readBattleLeader(info.at("lbc").asMap(), userId);
    user->level = info.at("ul").asInt();
    user->name = info.at("un").asString();
    user->totalProduceCompleteCount = info.at("tpcc").asInt();
    user->followCount = info.at("fc").asInt();
    user->followerCount = info.at("ferc").asInt();
    user->pRank = info.at("pRank").asInt();
    user->pRate = info.at("pRate").asInt();
    user->ff = info.at("ff").asBool();
    user->etfll = response.at("elapsedTimeFromLastLogged").asLong();
    user->ch = response.at("channel").asInt();
    ApiUtil::setInt32(info, "per", &user->per);
    ApiUtil::setInt32(info, "pep", &user->pep);
    return user;
}

}  // namespace

// The callback gets the response by reference, so whoever needs the map after the call has to copy
// it. The search itself waits in the lambda until the follow list has had its turn; sent directly,
// it could be answered before the list is known.
void UserSearch::request(int64_t targetUserId, const Callback& callback) {
    _onSuccess = [targetUserId, callback](const std::string&, VariantValue& response) {
        call(callback, readUser(response.asMap(), targetUserId), response.asMap());
    };
    // The answer does not say whether the player follows him.
    GetFollowList::sendAfter(this, [this, targetUserId] { ask("user/search", VariantMap{{"targetUserId", targetUserId}}); });
}

void GetUserBattleCharacterList::request(int64_t targetUserId, const Callback& callback) {
    _onSuccess = [targetUserId, callback](const std::string&, VariantValue& response) {
        // Holds the characters by value, so each one is moved out of the pointer that the
        // conversion returns. An entry that gives null is skipped, and the list may therefore be
        // shorter than the server's, or empty.
        std::vector<BattleCharacter> characters;
        for (const VariantValue& entry : response.asMap().at("bcl").asVector())
            if (const auto character = ApiUtil::convertToBattleCharacter(entry.asMap(), {targetUserId}))
                characters.push_back(std::move(*character));
        call(callback, std::move(characters));
    };
    ask("battle/character/list/get", VariantMap{{"targetUserId", targetUserId}});
}

// `type` decides both the address and the name under which the id is sent, so the two kinds of id
// must not be mixed up: a battle character is named by the player's own copy, not by its master.
void SetLeaderCharacter::request(int64_t id, Type type, const std::function<void()>& callback) {
    _onSuccess = [callback](const std::string&, VariantValue&) { call(callback); };
    switch (type) {
        case PRODUCE_CHARACTER: return ApiHttp::request("leader/produce/character/set", VariantMap{{"characterId", id}});
        case BATTLE_CHARACTER: return ApiHttp::request("leader/battle/character/set", VariantMap{{"userBattleCharacterId", id}});
    }
    // Reached only with a value outside the enum. Nothing has been sent by then, so the callback
    // would not come.
    assertFailed("false", "app/api/user/ApiUserData", __LINE__);
}

void ChangeUserName::request(const std::string& name, const std::function<void()>& callback) {
    _onSuccess = [callback](const std::string&, VariantValue&) { call(callback); };
    ApiHttp::request("user/name/change", VariantMap{{"name", name}});
}

}  // namespace talvek::api
