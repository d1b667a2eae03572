#pragma once

#include "app/parameter/master/Records.h"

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

class ChallengeQuestStage {
public:
    int32_t challengeQuestStageId = 0;
    int32_t challengeQuestLayerOrder = 0;
    int32_t challengeQuestInlayerStageOrder = 0;
    int32_t difficultyType = 0;
    int32_t bgNo = 0;
    int32_t slotCount = 0;
    int32_t questEnergy = 0;
    std::string waveIndices;

    void read(const VariantMap& row, const Data& data);
};

class ChallengeQuestLayerStatus {
public:
    // LINK characterId | int32 | (none)
    // LINK battleStatus | const pointer to `BattleStatus` | "battleStatusType"
    int32_t minValue = 0;
    int32_t middleValue = 0;
    int32_t middleLevel = 0;
    int32_t maxValue = 0;
    int32_t challengeQuestLayerStatusGroupId = 0;
    int32_t challengeQuestLayerOrder = 0;

    void read(const VariantMap& row, const Data& data);
};

class ChallengeQuestStyleStatus {
public:
    int32_t challengeQuestStyleStatusGroupId = 0;
    // LINK rarityType | uint16 | "rarityType"
    // LINK styleType | uint16 | "styleType"
    // LINK battleStatusType | uint16 | "battleStatusType"
    float coefficientValue = 0;

    void read(const VariantMap& row, const Data& data);
};

class ChallengeQuestLayerEnemy {
public:
    int32_t difficultyType = 0;
    int32_t challengeQuestId = 0;
    int32_t challengeQuestLayerOrder = 0;
    int32_t challengeQuestEnemyUnitId = 0;

    void read(const VariantMap& row, const Data& data);
};

class ChallengeQuestStageReward {
public:
    int32_t challengeQuestStageRewardGroupId = 0;
    // LINK questStageIdFrom | uint16 | "questStageIdFrom"
    // LINK questStageIdTo | uint16 | "questStageIdTo"
    int64_t rewardGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

class ChallengeQuestStageEnemyGroup {
public:
    int32_t challengeQuestEnemyGroupId = 0;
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

class ChallengeQuestStageEnemyUnit {
public:
    int32_t challengeQuestEnemyUnitId = 0;
    int32_t challengeQuestEnemyGroupId = 0;
    int32_t challengeQuestInlayerStageOrder = 0;
    int32_t wave = 0;

    void read(const VariantMap& row, const Data& data);
};

class ChallengeQuestStageEnemySkill {
public:
    int32_t internalId = 0;
    int32_t skillId = 0;
    int32_t level = 0;
    int32_t slot = 0;
    int32_t challengeQuestEnemyGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

class ChallengeQuestStageEnemyRune {
public:
    int32_t internalId = 0;
    // LINK rune | shared pointer to `parameter::user::Rune` | "runeId", "positionNo", main, sub and bonus option keys
    int32_t challengeQuestEnemyGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

// Challenge quests with their layers, enemies and rewards.
class ChallengeQuestTables {
public:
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
