/*
 * Parses the answers about the box gacha into plain values and books a draw on the player's data.
 * The two readers only copy numbers out of an answer; bookBoxGachaDraw also lowers the ticket
 * stack and reports the gifts, so running it twice on one answer charges twice.
 */
#include "app/api/championship/BoxGachaAnswers.h"

#include <algorithm>

#include "app/api/gift/ApiGift.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "lib/Assert.h"

namespace talvek::api {

namespace master = parameter::master;

namespace {

// Friend points need no table row, and any type not named here is looked up as an item.
bool isKnown(const master::Reward& reward) {
    switch (reward.giftType) {
        case master::GiftType::CHARACTER: return rules().findCharacterById(reward.giftId);
        case master::GiftType::RUNE: return rules().findRuneById(reward.giftId);
        case master::GiftType::FRIEND_POINT: return true;
        default: return reward.getItem();
    }
}

}  // namespace

BoxGachaState readBoxGachaState(const VariantMap& answer) {
    return {answer.at("boxGachaLevel").asInt(), answer.at("remainingCount").asInt(), answer.at("nextLevelFlag").asBool()};
}

// If an id comes twice, emplace keeps the first count.
std::map<int, int> readRemainingRewards(const VariantMap& answer) {
    std::map<int, int> remaining;
    for (const VariantValue& entry : answer.at("remainingRewards").asVector())
        remaining.emplace(entry.asMap().at("rewardInternalId").asInt(), entry.asMap().at("remainingCount").asInt());
    return remaining;
}

BoxGachaDraw bookBoxGachaDraw(const VariantMap& answer, int priceItemId, int price) {
    BoxGachaDraw draw;
    for (const VariantValue& value : answer.at("rl").asVector()) {
        const VariantMap& entry = value.asMap();
        const master::Reward reward{0, master::GiftType(entry.at("gt").asInt()), entry.at("gi").asInt(), entry.at("c").asInt()};
        if (isKnown(reward)) draw.rewards.push_back(reward);
        // Counts unknown rewards too, since they were drawn as well: three entries with one
        // unknown, at a price of 2, give count 3, two rewards and 6 tickets taken.
        ++draw.count;
    }
    // The stack stays when it is empty: the screens go on showing it.
    auto* const userItem = player().findItem(priceItemId);
    // Never goes below zero: 5 tickets less 3 * 2 leave 0, not -1.
    if (ASSERTED(userItem)) userItem->count = std::max(0, userItem->count - draw.count * price);
    noteGiftsSent(draw.count);
    return draw;
}

}  // namespace talvek::api
