#pragma once

#include "app/parameter/master/CharacterTables.h"
#include "app/parameter/master/QuestEnemyTables.h"
#include "app/parameter/master/Records.h"

// A challenge quest is a tower of layers with stages each, open for a time. The records of a quest are joined by its
// difficulty and id, or by the groups that it names.
namespace talvek::parameter::master {

class ChallengeQuest {
public:
    int32_t difficultyType = 0;
    int32_t challengeQuestId = 0;
    int32_t challengeQuestLayerStatusGroupId = 0;
    int32_t challengeQuestStageRewardGroupId = 0;
    int32_t challengeQuestStyleStatusGroupId = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

// A stage of all quests of a difficulty.
class ChallengeQuestStage {
public:
    static constexpr int32_t STAGES_PER_LAYER = 10;

    int32_t challengeQuestStageId = 0;
    // From 1.
    int32_t challengeQuestLayerOrder = 0;
    int32_t challengeQuestInlayerStageOrder = 0;
    int32_t difficultyType = 0;
    int32_t bgNo = 0;
    int32_t slotCount = 0;
    // See `getConsumeEnergy`.
    int32_t questEnergy = 0;
    std::string waveIndices;

    void read(const VariantMap& row, const Data& data);
    // The stage's number in the tower, from 1.
    int32_t getStageNumber() const { return (challengeQuestLayerOrder - 1) * STAGES_PER_LAYER + challengeQuestInlayerStageOrder; }
    // What a play costs now.
    int32_t getConsumeEnergy() const;
};

// The statuses that a layer gives its enemies, in place of their characters' own.
class ChallengeQuestLayerStatus : public CharacterStatus {
public:
    int32_t challengeQuestLayerStatusGroupId = 0;
    int32_t challengeQuestLayerOrder = 0;

    void read(const VariantMap& row, const Data& data);
};

// Multiplies a battle status for characters of a rarity and style.
class ChallengeQuestStyleStatus {
public:
    int32_t challengeQuestStyleStatusGroupId = 0;
    uint16_t rarityType = 0;
    uint16_t styleType = 0;
    uint16_t battleStatusType = 0;
    float coefficientValue = 0;

    void read(const VariantMap& row, const Data& data);
};

// Puts a unit of enemies into a layer.
class ChallengeQuestLayerEnemy {
public:
    int32_t difficultyType = 0;
    int32_t challengeQuestId = 0;
    int32_t challengeQuestLayerOrder = 0;
    int32_t challengeQuestEnemyUnitId = 0;

    void read(const VariantMap& row, const Data& data);
};

// What a range of stages pays, by their numbers in the tower.
class ChallengeQuestStageReward {
public:
    int32_t challengeQuestStageRewardGroupId = 0;
    uint16_t questStageIdFrom = 0;
    uint16_t questStageIdTo = 0;
    int64_t rewardGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

// An enemy of a group.
class ChallengeQuestStageEnemyGroup {
public:
    int32_t challengeQuestEnemyGroupId = 0;
    // Its number within the group.
    int32_t internalId = 0;
    int64_t characterId = 0;
    bool knockDownFlag = false;
    bool bossFlag = false;

    void read(const VariantMap& row, const Data& data);
};

class ChallengeQuestStageEnemyLevel {
public:
    int32_t difficultyType = 0;
    int32_t challengeQuestId = 0;
    int32_t challengeQuestLayerOrder = 0;
    int32_t challengeQuestInlayerStageOrder = 0;
    int32_t enemyLevel = 0;

    void read(const VariantMap& row, const Data& data);
};

// The group of a unit that fights in a wave of a stage.
class ChallengeQuestStageEnemyUnit {
public:
    int32_t challengeQuestEnemyUnitId = 0;
    int32_t challengeQuestEnemyGroupId = 0;
    int32_t challengeQuestInlayerStageOrder = 0;
    // From 1.
    int32_t wave = 0;

    void read(const VariantMap& row, const Data& data);
};

class ChallengeQuestStageEnemySkill : public EnemySkill {
public:
    int32_t challengeQuestEnemyGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

class ChallengeQuestStageEnemyRune : public EnemyRune {
public:
    int32_t challengeQuestEnemyGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

// Challenge quests with their layers, enemies and rewards.
class ChallengeQuestTables {
public:
    const std::vector<ChallengeQuest>& getChallengeQuests() const { return _challengeQuests; }
    const std::vector<ChallengeQuestStage>& getChallengeQuestStages() const { return _challengeQuestStages; }
    const std::vector<ChallengeQuestLayerStatus>& getChallengeQuestLayerStatuses() const { return _challengeQuestLayerStatuses; }
    const std::vector<ChallengeQuestStyleStatus>& getChallengeQuestStyleStatuses() const { return _challengeQuestStyleStatuses; }
    const std::vector<ChallengeQuestLayerEnemy>& getChallengeQuestLayerEnemies() const { return _challengeQuestLayerEnemies; }
    const std::vector<ChallengeQuestStageReward>& getChallengeQuestStageRewards() const { return _challengeQuestStageRewards; }
    const std::vector<ChallengeQuestStageEnemyGroup>& getChallengeQuestStageEnemyGroups() const {
        return _challengeQuestStageEnemyGroups;
    }
    const std::vector<ChallengeQuestStageEnemyLevel>& getChallengeQuestStageEnemyLevels() const {
        return _challengeQuestStageEnemyLevels;
    }
    const std::vector<ChallengeQuestStageEnemyUnit>& getChallengeQuestStageEnemyUnits() const {
        return _challengeQuestStageEnemyUnits;
    }
    const std::vector<ChallengeQuestStageEnemySkill>& getChallengeQuestStageEnemySkills() const {
        return _challengeQuestStageEnemySkills;
    }
    const std::vector<ChallengeQuestStageEnemyRune>& getChallengeQuestStageEnemyRunes() const {
        return _challengeQuestStageEnemyRunes;
    }

protected:
    std::vector<ChallengeQuest> _challengeQuests;
    std::vector<ChallengeQuestStage> _challengeQuestStages;
    std::vector<ChallengeQuestLayerStatus> _challengeQuestLayerStatuses;
    std::vector<ChallengeQuestStyleStatus> _challengeQuestStyleStatuses;
    std::vector<ChallengeQuestLayerEnemy> _challengeQuestLayerEnemies;
    std::vector<ChallengeQuestStageReward> _challengeQuestStageRewards;
    std::vector<ChallengeQuestStageEnemyGroup> _challengeQuestStageEnemyGroups;
    std::vector<ChallengeQuestStageEnemyLevel> _challengeQuestStageEnemyLevels;
    std::vector<ChallengeQuestStageEnemyUnit> _challengeQuestStageEnemyUnits;
    std::vector<ChallengeQuestStageEnemySkill> _challengeQuestStageEnemySkills;
    std::vector<ChallengeQuestStageEnemyRune> _challengeQuestStageEnemyRunes;
};

}  // namespace talvek::parameter::master
