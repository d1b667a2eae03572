#include "app/parameter/master/ChallengeQuestTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void ChallengeQuest::read(const VariantMap& row, const Data&) {
    difficultyType = rowInt(row, "difficultyType");
    challengeQuestId = rowInt(row, "challengeQuestId");
    challengeQuestLayerStatusGroupId = rowInt(row, "challengeQuestLayerStatusGroupId");
    challengeQuestStageRewardGroupId = rowInt(row, "challengeQuestStageRewardGroupId");
    challengeQuestStyleStatusGroupId = rowInt(row, "challengeQuestStyleStatusGroupId");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void ChallengeQuestStage::read(const VariantMap& row, const Data&) {
    challengeQuestStageId = rowInt(row, "challengeQuestStageId");
    challengeQuestLayerOrder = rowInt(row, "challengeQuestLayerOrder");
    challengeQuestInlayerStageOrder = rowInt(row, "challengeQuestInlayerStageOrder");
    difficultyType = rowInt(row, "difficultyType");
    bgNo = rowInt(row, "bgNo");
    slotCount = rowInt(row, "slotCount");
    questEnergy = rowInt(row, "questEnergy");
    waveIndices = rowText(row, "waveIndices");
}

void ChallengeQuestLayerStatus::read(const VariantMap& row, const Data&) {
    minValue = rowInt(row, "minValue");
    middleValue = rowInt(row, "middleValue");
    middleLevel = rowInt(row, "middleLevel");
    maxValue = rowInt(row, "maxValue");
    challengeQuestLayerStatusGroupId = rowInt(row, "challengeQuestLayerStatusGroupId");
    challengeQuestLayerOrder = rowInt(row, "challengeQuestLayerOrder");
}

void ChallengeQuestStyleStatus::read(const VariantMap& row, const Data&) {
    challengeQuestStyleStatusGroupId = rowInt(row, "challengeQuestStyleStatusGroupId");
    coefficientValue = rowFloat(row, "coefficientValue");
}

void ChallengeQuestLayerEnemy::read(const VariantMap& row, const Data&) {
    difficultyType = rowInt(row, "difficultyType");
    challengeQuestId = rowInt(row, "challengeQuestId");
    challengeQuestLayerOrder = rowInt(row, "challengeQuestLayerOrder");
    challengeQuestEnemyUnitId = rowInt(row, "challengeQuestEnemyUnitId");
}

void ChallengeQuestStageReward::read(const VariantMap& row, const Data&) {
    challengeQuestStageRewardGroupId = rowInt(row, "challengeQuestStageRewardGroupId");
    rewardGroupId = rowInt64(row, "rewardGroupId");
}

void ChallengeQuestStageEnemyGroup::read(const VariantMap& row, const Data&) {
    challengeQuestEnemyGroupId = rowInt(row, "challengeQuestEnemyGroupId");
    internalId = rowInt(row, "internalId");
    characterId = rowInt64(row, "characterId");
    knockDownFlag = rowBool(row, "knockDownFlag");
    bossFlag = rowBool(row, "bossFlag");
}

void ChallengeQuestStageEnemyLevel::read(const VariantMap& row, const Data&) {
    difficultyType = rowInt(row, "difficultyType");
    challengeQuestId = rowInt(row, "challengeQuestId");
    challengeQuestLayerOrder = rowInt(row, "challengeQuestLayerOrder");
    challengeQuestInlayerStageOrder = rowInt(row, "challengeQuestInlayerStageOrder");
    enemyLevel = rowInt(row, "enemyLevel");
}

void ChallengeQuestStageEnemyUnit::read(const VariantMap& row, const Data&) {
    challengeQuestEnemyUnitId = rowInt(row, "challengeQuestEnemyUnitId");
    challengeQuestEnemyGroupId = rowInt(row, "challengeQuestEnemyGroupId");
    challengeQuestInlayerStageOrder = rowInt(row, "challengeQuestInlayerStageOrder");
    wave = rowInt(row, "wave");
}

void ChallengeQuestStageEnemySkill::read(const VariantMap& row, const Data&) {
    internalId = rowInt(row, "internalId");
    skillId = rowInt(row, "skillId");
    level = rowInt(row, "level");
    slot = rowInt(row, "slot");
    challengeQuestEnemyGroupId = rowInt(row, "challengeQuestEnemyGroupId");
}

void ChallengeQuestStageEnemyRune::read(const VariantMap& row, const Data&) {
    internalId = rowInt(row, "internalId");
    challengeQuestEnemyGroupId = rowInt(row, "challengeQuestEnemyGroupId");
}

}  // namespace talvek::parameter::master
