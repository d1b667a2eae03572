/*
 * Fills the records of the championship from rows of the master tables: ranks, ranking rewards,
 * box gacha and win streak bonuses. The searches pick a player's rank from their points, the rank
 * that comes after it, and the bonuses for a streak of wins. All of them are limited to one event,
 * because the tables hold the rows of different events side by side.
 */
#include "app/parameter/master/ChampionshipTables.h"

#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"

namespace talvek::parameter::master {

void PvpEventRank::read(const VariantMap& row, const Data&) {
    eventId = rowInt(row, "eventId");
    trainerSkillId = rowInt(row, "traineinternalIdrSkillId");
    rankId = rowInt(row, "rankId");
    rankTitle = rowText(row, "rankTitle");
    pointTo = rowInt(row, "pointTo");
    pointFrom = rowInt(row, "pointFrom");
    bgFilePath = rowText(row, "bgFilePath");
}

void PvpEventRankingReward::read(const VariantMap& row, const Data&) {
    eventId = rowInt(row, "eventId");
    internalId = rowInt(row, "internalId");
    rankFrom = rowInt(row, "rankFrom");
    rankTo = rowInt(row, "rankTo");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    pvpEventTitle = rowText(row, "pvpEventTitle");
}

void PvpEventBoxGacha::read(const VariantMap& row, const Data&) {
    pvpEventBoxGachaRewardId = rowInt(row, "pvpEventBoxGachaRewardId");
    pvpEventBoxGachaLevel = rowInt(row, "pvpEventBoxGachaLevel");
    eventId = rowInt(row, "eventId");
    price = rowInt(row, "price");
    priceItemId = rowInt(row, "priceItemId");
    pvpEventBoxGachaTitle = rowText(row, "pvpEventBoxGachaTitle");
    headerImagePath = rowText(row, "headerImagePath");
    bestRewardImagePath = rowText(row, "bestRewardImagePath");
}

void PvpEventBoxGachaReward::read(const VariantMap& row, const Data&) {
    pvpEventBoxGachaRewardId = rowInt(row, "pvpEventBoxGachaRewardId");
    rewardInternalId = rowInt(row, "rewardInternalId");
    giftType = rowEnum<GiftType>(row, "giftType");
    giftId = rowInt(row, "giftId");
    count = rowInt(row, "count");
    content = rowInt(row, "content");
    bestRewardFlag = rowBool(row, "bestRewardFlag");
}

void PvpEventWinStreakBonus::read(const VariantMap& row, const Data&) {
    eventId = rowInt(row, "eventId");
    internalId = rowInt(row, "internalId");
    winningStreakCount = rowInt(row, "winningStreakCount");
    winningStreakBonusType = rowInt(row, "winningStreakBonusType");
    bonusIncremental = rowFloat(row, "bonusIncremental");
}

// Builds the path from a copy of the title, with the first plus sign spelled out. A title of "A+"
// gives a file name of "AplusM.ccbi" when `middle` is set and "AplusL.ccbi" otherwise. A new title
// therefore needs two files of matching names.
std::string PvpEventRank::getRankIcon(bool middle) const {
    std::string name = rankTitle;
    if (const size_t plus = name.find('+'); plus != std::string::npos) name.replace(plus, 1, "plus");
    return format("ccbi/parts/eventBase/championship/rankEmblem/%s%s.ccbi", name.c_str(), middle ? "M" : "L");
}

const PvpEventRank* ChampionshipTables::findPvpEventRank(int32_t eventId, int32_t points) const {
    return findFirst(_pvpEventRanks, [=](const PvpEventRank& rank) {
        // Both ends belong to the rank, so neighbouring ranges must not share a value. With 0 to
        // 99 and 100 to 199, 100 points fall into the second; points in a gap between ranges have
        // no rank.
        return rank.eventId == eventId && rank.pointFrom <= points && points <= rank.pointTo;
    });
}

const PvpEventRank* ChampionshipTables::findPvpEventRankByRankId(int32_t eventId, int32_t rankId) const {
    return findFirst(_pvpEventRanks, [=](const PvpEventRank& rank) { return rank.eventId == eventId && rank.rankId == rankId; });
}

// Takes the lowest start that is strictly above the points, so a rank just reached is not its own
// successor: with starts at 0, 100 and 200, 100 points lead to the rank at 200. In the highest
// rank there is nothing left to find.
const PvpEventRank* ChampionshipTables::findPvpEventNextRank(int32_t eventId, int32_t points) const {
    return findLowest(_pvpEventRanks, &PvpEventRank::pointFrom,
                      [=](const PvpEventRank& rank) { return rank.eventId == eventId && rank.pointFrom > points; });
}

std::vector<const PvpEventWinStreakBonus*> ChampionshipTables::getPvpEventWinStreakBonusPtrList(int32_t eventId,
                                                                                                int32_t winCount) const {
    const auto* longest = findHighest(_pvpEventWinStreakBonuses, &PvpEventWinStreakBonus::winningStreakCount,
                                      [=](const PvpEventWinStreakBonus& bonus) { return bonus.eventId == eventId; });
    // An event without streak bonuses ends here, before `longest` is used.
    if (!longest) return {};
    // A streak beyond the table goes on earning the bonuses of the longest one. If the longest is
    // 5, then 8 wins count as 5, while 3 wins stay 3.
    const int32_t count = std::min(longest->winningStreakCount, winCount);
    return findAll(_pvpEventWinStreakBonuses, [=](const PvpEventWinStreakBonus& bonus) {
        // The count must match exactly, so a streak with no row of its own gives an empty list and
        // not the bonuses of the next shorter one. Several rows may share a count, and all of them
        // are returned.
        return bonus.eventId == eventId && bonus.winningStreakCount == count;
    });
}

}  // namespace talvek::parameter::master
