#include "app/parameter/master/ProduceBattleTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void ProduceBattleTurn::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    routeId = rowInt(row, "routeId");
    turn = rowInt(row, "turn");
    beforeBattleScriptId = rowInt(row, "beforeBattleScriptId");
    winningBattleScriptId = rowInt(row, "winningBattleScriptId");
    losingBattleScriptId = rowInt(row, "losingBattleScriptId");
    importantBattleFlag = rowBool(row, "importantBattleFlag");
    bgm = rowText(row, "bgm");
    homeBattleTitleFilePath = rowText(row, "homeBattleTitleFilePath");
    battleStartFilePath = rowText(row, "battleStartFilePath");
    backgroundFilePath = rowText(row, "backgroundFilePath");
}

void ProduceEnemyLeaderCharacter::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    routeId = rowInt(row, "routeId");
    leaderCharacterId = rowInt(row, "leaderCharacterId");
    npcCount = rowInt(row, "npcCount");
    rate = rowFloat(row, "rate");
    bossFlag = rowBool(row, "bossFlag");
}

void ProduceEnemySupportCharacter::read(const VariantMap& row, const Data&) {
    leaderCharacterId = rowInt(row, "leaderCharacterId");
}

void ProduceEnemyConfig::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    routeId = rowInt(row, "routeId");
    totalEnemyCount = rowInt(row, "totalEnemyCount");
    enemyLevel = rowInt(row, "enemyLevel");
    enemySkillLevel = rowInt(row, "enemySkillLevel");
    baseExperiencePoint = rowInt(row, "baseExperiencePoint");
    minExperiencePoint = rowInt(row, "minExperiencePoint");
    baseScoutEvaluation = rowInt(row, "baseScoutEvaluation");
    minScoutEvaluation = rowInt(row, "minScoutEvaluation");
    experienceFontPath = rowText(row, "experienceFontPath");
}

void ProduceEnemyDifficultyBadge::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    routeId = rowInt(row, "routeId");
    difficulty1BadgeImagePath = rowText(row, "difficulty1BadgeImagePath");
    difficulty2BadgeImagePath = rowText(row, "difficulty2BadgeImagePath");
    difficulty3BadgeImagePath = rowText(row, "difficulty3BadgeImagePath");
    descriptionImagePath = rowText(row, "descriptionImagePath");
}

void ProduceBattleStatusRank::read(const VariantMap& row, const Data&) {
    battleStatusRank = rowInt(row, "battleStatusRank");
    minValue = rowFloat(row, "minValue");
    assessmentPoint = rowInt(row, "assessmentPoint");
}

void ProduceExtraBattleAppearance::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    internalId = rowInt(row, "internalId");
    priority = rowInt(row, "priority");
    appearanceTargetType = rowInt(row, "appearanceTargetType");
    appearanceTargetCondition = rowInt(row, "appearanceTargetCondition");
    applyCount = rowInt(row, "applyCount");
    applyAppearanceRate = rowInt(row, "applyAppearanceRate");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

}  // namespace talvek::parameter::master
