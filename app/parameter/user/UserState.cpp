/*
 * Turns gained experience into levels and their rewards, and formats arena rank and rate as text.
 * Totals are cumulative, so reaching a level subtracts nothing.
 */
#include "app/parameter/user/UserState.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "lib/StringUtil.h"

namespace talvek::parameter::user {

namespace {
constexpr int BEING_COUNTED = -1;
constexpr auto BEING_COUNTED_TEXT = "집계 중";

void giveLevelReward(int64_t rewardGroupId) {
    // A group id of 0 is not looked up; like an id without a row, it gives nothing.
    const master::Reward* row = rewardGroupId != 0 ? rules().findReward(rewardGroupId) : nullptr;
    if (!row) return;
    Reward reward;
    reward.giftId = row->giftId;
    reward.giftType = row->giftType;
    reward.count = row->count;
    player().saveReward(&reward);
}
}  // namespace

const master::UserLevel* UserState::getExp(int64_t gained) {
    totalExp += gained;
    // One gain can pass several levels. If levels 2 and 3 need totals of 100 and 250, a level 1
    // player who comes to 300 passes both and gets both rewards. A total equal to the need counts
    // as reached.
    while (const master::UserLevel* next = rules().findUserLevelByLevel(level + 1)) {
        if (totalExp < next->totalExp) return next;
        level = next->level;
        maxFollowCount = next->maxFollowCount;
        giveLevelReward(next->rewardGroupId);
    }
    return nullptr;
}

std::string UserState::getPvpRankString(int rank) {
    if (rank == BEING_COUNTED) return BEING_COUNTED_TEXT;
    return rank == 0 ? "-  위" : std::to_string(rank) + "위";
}

std::string UserState::getPvpRateString(int rate) {
    return rate == BEING_COUNTED ? BEING_COUNTED_TEXT : StringUtil::toStringWithComma(rate);
}

}  // namespace talvek::parameter::user
