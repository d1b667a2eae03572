#include "app/parameter/master/QuestEnemyTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void QuestStageEnemyGroup::read(const VariantMap& row, const Data&) {
    questAreaId = rowInt(row, "questAreaId");
    wave = rowInt(row, "wave");
    questEnemyGroupId = rowInt64(row, "questEnemyGroupId");
    rate = rowFloat(row, "rate");
    additionalBossFlag = rowBool(row, "additionalBossFlag");
    locatorPath = rowText(row, "locatorPath");
}

void QuestStageEnemy::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    level = rowInt(row, "level");
    internalId = rowInt(row, "internalId");
    questEnemyGroupId = rowInt64(row, "questEnemyGroupId");
    bossFlag = rowBool(row, "bossFlag");
    knockDownFlag = rowBool(row, "knockDownFlag");
}

void QuestStageEnemySkill::read(const VariantMap& row, const Data&) {
    internalId = rowInt(row, "internalId");
    skillId = rowInt(row, "skillId");
    level = rowInt(row, "level");
    slot = rowInt(row, "slot");
    questEnemyGroupId = rowInt64(row, "questEnemyGroupId");
}

void QuestStageEnemyRune::read(const VariantMap& row, const Data&) {
    internalId = rowInt(row, "internalId");
    questEnemyGroupId = rowInt64(row, "questEnemyGroupId");
}

void QuestStageReward::read(const VariantMap& row, const Data&) {
    questStageRewardGroupId = rowInt64(row, "questStageRewardGroupId");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    rate = rowFloat(row, "rate");
}

void QuestStageRewardGroup::read(const VariantMap& row, const Data&) {
    questAreaId = rowInt(row, "questAreaId");
    questStageRewardGroupId = rowInt64(row, "questStageRewardGroupId");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void QuestStageFirstClearReward::read(const VariantMap& row, const Data&) {
    questAreaId = rowInt(row, "questAreaId");
    rewardGroupId = rowInt64(row, "rewardGroupId");
}

}  // namespace talvek::parameter::master
