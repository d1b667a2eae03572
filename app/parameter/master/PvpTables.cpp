/*
 * Reads the arena's rows and looks up rewards, rival groups and titles. For a rival group, the
 * number of defeats picks a condition row, whose strength together with the group id then picks
 * the members and their leader. Titles rely on the order of their table, highest first: the next
 * title is searched from the end, and the current one is found by its place beside the next.
 */
#include "app/parameter/master/PvpTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void PvpReward::read(const VariantMap& row, const Data&) {
    pvpType = rowEnum<PvpType>(row, "pvpType");
    displayId = rowInt(row, "displayId");
    rewardGroupId = rowInt64(row, "rewardGroupId");
}

void PvpElapsedTurnEffect::read(const VariantMap& row, const Data&) {
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
    elapsedTurn = rowInt(row, "elapsedTurn");
    hpLimitDecreaseRate = rowInt(row, "hpLimitDecreaseRate");
    turnDamage = rowInt(row, "turnDamage");
}

void PvpEnemyGroupCondition::read(const VariantMap& row, const Data&) {
    pvpEnemyGroupId = rowInt(row, "pvpEnemyGroupId");
    pvpEnemyStrength = rowInt(row, "pvpEnemyStrength");
    conditionWinCount = rowInt(row, "conditionWinCount");
    conditionQuestAreaId = rowInt(row, "conditionQuestAreaId");
}

void PvpEnemyGroup::read(const VariantMap& row, const Data&) {
    pvpEnemyGroupId = rowInt(row, "pvpEnemyGroupId");
    groupName = rowText(row, "groupName");
    displayId = rowInt(row, "displayId");
    latency = rowInt64(row, "latency");
}

void PvpEnemy::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    level = rowInt(row, "level");
    internalId = rowInt(row, "internalId");
    pvpEnemyGroupId = rowInt(row, "pvpEnemyGroupId");
    pvpEnemyStrength = rowInt(row, "pvpEnemyStrength");
    leaderFlag = rowBool(row, "leaderFlag");
}

void PvpTitle::read(const VariantMap& row, const Data&) {
    pvpTitleId = rowInt(row, "pvpTitleId");
    pvpTitleName = rowText(row, "pvpTitleName");
    pvpTitleCcbiPathS = rowText(row, "pvpTitleCcbiPathS");
    pvpTitleCcbiPathL = rowText(row, "pvpTitleCcbiPathL");
    starCount = rowInt(row, "starCount");
    pvpRankMin = rowInt(row, "pvpRankMin");
    pvpRateMin = rowInt(row, "pvpRateMin");
}

// Both conditions have to hold, and a smaller rank is a better one. With a rank limit of 10 and a
// rate of 2000, rank 10 at rate 2000 earns the title, while rank 11 does not. Rank 0 means no
// place and fails too, which is why it is checked apart: it would otherwise pass as better than 1.
bool PvpTitle::isEarned(int32_t rate, int32_t rank) const {
    return rate >= pvpRateMin && (pvpRankMin == 0 || (rank >= 1 && rank <= pvpRankMin));
}

const PvpReward* PvpTables::findPvpReward(PvpType type, int32_t displayId) const {
    return findFirst(_pvpRewards,
                     [=](const PvpReward& reward) { return reward.pvpType == type && reward.displayId == displayId; });
}

const PvpEnemyGroup* PvpTables::findPvpEnemyGroup(int32_t pvpEnemyGroupId) const {
    return findFirst(_pvpEnemyGroups, [=](const PvpEnemyGroup& group) { return group.pvpEnemyGroupId == pvpEnemyGroupId; });
}

const PvpEnemyGroupCondition* PvpTables::findPvpEnemyGroupCondition(int32_t pvpEnemyGroupId, int32_t strength) const {
    return findFirst(_pvpEnemyGroupConditions, [=](const PvpEnemyGroupCondition& condition) {
        return condition.pvpEnemyGroupId == pvpEnemyGroupId && condition.pvpEnemyStrength == strength;
    });
}

// Of the conditions already reached, the one with the highest count applies. With rows for 0, 3
// and 10 wins, 5 wins give the row for 3.
const PvpEnemyGroupCondition* PvpTables::findPvpEnemyGroupConditionWithWinCount(int32_t pvpEnemyGroupId, int32_t winCount) const {
    return findHighest(_pvpEnemyGroupConditions, &PvpEnemyGroupCondition::conditionWinCount,
                       [=](const PvpEnemyGroupCondition& condition) {
                           return condition.pvpEnemyGroupId == pvpEnemyGroupId && condition.conditionWinCount <= winCount;
                       });
}

std::vector<const PvpEnemyGroupCondition*> PvpTables::findPvpEnemyGroupConditionWithAreaId(int32_t questAreaId) const {
    return findAll(_pvpEnemyGroupConditions,
                   [=](const PvpEnemyGroupCondition& condition) { return condition.conditionQuestAreaId == questAreaId; });
}

std::vector<const PvpEnemyGroupCondition*> PvpTables::findUniquePvpEnemyGroupConditionWithAreaId(int32_t questAreaId) const {
    auto conditions = findPvpEnemyGroupConditionWithAreaId(questAreaId);
    // Compares neighbours only, so the rows of a group have to stand together in the table to be
    // merged. Groups 1, 1, 2, 1 become 1, 2, 1. The first row of each stretch stays, and with it
    // that row's strength and win count.
    const auto end = std::unique(conditions.begin(), conditions.end(), [](const auto* first, const auto* second) {
        return first->pvpEnemyGroupId == second->pvpEnemyGroupId;
    });
    // `std::unique` only moves the kept entries to the front. The rest has to be cut off here.
    conditions.erase(end, conditions.end());
    return conditions;
}

std::vector<const PvpEnemy*> PvpTables::getPvpEnemyPtrList(int32_t pvpEnemyGroupId, int32_t strength) const {
    return findAll(_pvpEnemies, [=](const PvpEnemy& enemy) {
        return enemy.pvpEnemyGroupId == pvpEnemyGroupId && enemy.pvpEnemyStrength == strength;
    });
}

const PvpEnemy* PvpTables::findPvpEnemyLeader(int32_t pvpEnemyGroupId, int32_t strength) const {
    const auto enemies = getPvpEnemyPtrList(pvpEnemyGroupId, strength);
    // Has to come before the fallback below, as an empty list has no front.
    if (enemies.empty()) return nullptr;
    // If several members are marked, the first one counts.
    const auto leader = std::find_if(enemies.begin(), enemies.end(), [](const PvpEnemy* enemy) { return enemy->leaderFlag; });
    return leader != enemies.end() ? *leader : enemies.front();
}

const PvpTitle* PvpTables::findPvpTitle(int32_t pvpTitleId) const {
    return findFirst(_pvpTitles, [=](const PvpTitle& title) { return title.pvpTitleId == pvpTitleId; });
}

const PvpTitle* PvpTables::findPvpTitleNext(int32_t rate, int32_t rank) const {
    // Climbs from the lowest title and stops at the first one not earned. Titles above it are not
    // looked at, even if their conditions would hold.
    const auto next =
        std::find_if(_pvpTitles.rbegin(), _pvpTitles.rend(), [=](const PvpTitle& title) { return !title.isEarned(rate, rank); });
    // The result points into `_pvpTitles` itself, and `findPvpTitleCurrent` depends on that.
    return next != _pvpTitles.rend() ? &*next : nullptr;
}

const PvpTitle* PvpTables::findPvpTitleCurrent(int32_t rate, int32_t rank) const {
    // Null comes back only for an empty table.
    if (_pvpTitles.empty()) return nullptr;
    // The row after the next title is the one just below it, which is the current one. With titles
    // A, B and C from the top and B still to be earned, C is current. The last row is handled
    // apart, because a step further would leave the vector.
    const PvpTitle* next = findPvpTitleNext(rate, rank);
    // Whoever has not even the last title stands at the first, like who has them all.
    return next && next != &_pvpTitles.back() ? next + 1 : &_pvpTitles.front();
}

}  // namespace talvek::parameter::master
