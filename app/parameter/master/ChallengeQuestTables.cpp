/*
 * Fills the records of the challenge quest from rows of the master tables and works out what a
 * stage costs. The records stay flat and are joined later by the ids copied here: a layer names a
 * unit of enemies, the unit names a group for each stage and wave, and the group's id leads to its
 * enemies, skills and runes. Statuses and rewards hang on group ids that the quest itself carries.
 * Apart from the cost, nothing here searches other tables.
 */
#include "app/parameter/master/ChallengeQuestTables.h"

#include "app/parameter/Stores.h"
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
    // This and the order within the layer both count from 1, as `getStageNumber` subtracts one
    // layer: layer 3 with stage 4 gives (3 - 1) * 10 + 4 = 24.
    challengeQuestLayerOrder = rowInt(row, "challengeQuestLayerOrder");
    challengeQuestInlayerStageOrder = rowInt(row, "challengeQuestInlayerStageOrder");
    difficultyType = rowInt(row, "difficultyType");
    bgNo = rowInt(row, "bgNo");
    slotCount = rowInt(row, "slotCount");
    questEnergy = rowInt(row, "questEnergy");
    waveIndices = rowText(row, "waveIndices");
}

void ChallengeQuestLayerStatus::read(const VariantMap& row, const Data& data) {
    CharacterStatus::read(row, data);
    // These statuses belong to a layer and not to a character. The reset comes after the base has
    // read the row, so that no id from there can remain.
    characterId = 0;
    challengeQuestLayerStatusGroupId = rowInt(row, "challengeQuestLayerStatusGroupId");
    challengeQuestLayerOrder = rowInt(row, "challengeQuestLayerOrder");
}

void ChallengeQuestStyleStatus::read(const VariantMap& row, const Data&) {
    challengeQuestStyleStatusGroupId = rowInt(row, "challengeQuestStyleStatusGroupId");
    // The three types are kept in 16 bits, so the table must stay within 0 to 65535; 65536 would
    // turn into 0.
    rarityType = uint16_t(rowInt(row, "rarityType"));
    styleType = uint16_t(rowInt(row, "styleType"));
    battleStatusType = uint16_t(rowInt(row, "battleStatusType"));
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
    // Both ends are numbers in the tower as `getStageNumber` counts them, not values of
    // `challengeQuestStageId`. They are cut to 16 bits as well.
    questStageIdFrom = uint16_t(rowInt(row, "questStageIdFrom"));
    questStageIdTo = uint16_t(rowInt(row, "questStageIdTo"));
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

void ChallengeQuestStageEnemySkill::read(const VariantMap& row, const Data& data) {
    // The base reads the skill itself; the group id added here ties it to the enemies of that
    // group. Runes below work the same way.
    EnemySkill::read(row, data);
    challengeQuestEnemyGroupId = rowInt(row, "challengeQuestEnemyGroupId");
}

void ChallengeQuestStageEnemyRune::read(const VariantMap& row, const Data& data) {
    EnemyRune::read(row, data);
    challengeQuestEnemyGroupId = rowInt(row, "challengeQuestEnemyGroupId");
}

// Searches on each call instead of storing a result, so the answer follows the cost record that is
// in force at that time.
int32_t ChallengeQuestStage::getConsumeEnergy() const {
    const ChallengeQuestStageConsumeEnergy* cost =
        rules().findEnableChallengeQuestStageConsumeEnergy(challengeQuestStageId, difficultyType);
    // A cost record wins even when its energy is 0, which makes the stage free; the stage's own
    // value counts only when there is no record.
    return cost ? cost->questEnergy : questEnergy;
}

}  // namespace talvek::parameter::master
