#include "app/parameter/master/PvpTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void PvpReward::read(const VariantMap& row, const Data&) {
    displayId = rowInt(row, "displayId");
    rewardGroupId = rowInt64(row, "rewardGroupId");
}

void PvpElapsedTurnEffect::read(const VariantMap& row, const Data&) {
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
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

}  // namespace talvek::parameter::master
