#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class QuestStageEnemyGroup {
public:
    int32_t questAreaId = 0;
    // LINK stageId | uint16 | "questStageId"
    // LINK difficultyType | uint16 (`DifficultyType`) | "difficultyType"
    int32_t wave = 0;
    int64_t questEnemyGroupId = 0;
    float rate = 0;
    bool additionalBossFlag = false;
    std::string locatorPath;

    void read(const VariantMap& row, const Data& data);
};

class QuestStageEnemy {
public:
    int32_t characterId = 0;
    int32_t level = 0;
    int32_t internalId = 0;
    int64_t questEnemyGroupId = 0;
    bool bossFlag = false;
    bool knockDownFlag = false;

    void read(const VariantMap& row, const Data& data);
};

class QuestStageEnemySkill {
public:
    int32_t internalId = 0;
    int32_t skillId = 0;
    int32_t level = 0;
    int32_t slot = 0;
    int64_t questEnemyGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

class QuestStageEnemyRune {
public:
    int32_t internalId = 0;
    // LINK rune | shared pointer to `parameter::user::Rune` | "runeId", "positionNo", main, sub and bonus option keys
    int64_t questEnemyGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

class QuestStageReward {
public:
    int64_t questStageRewardGroupId = 0;
    int64_t rewardGroupId = 0;
    float rate = 0;

    void read(const VariantMap& row, const Data& data);
};

class QuestStageRewardGroup {
public:
    int32_t questAreaId = 0;
    // LINK stageId | uint16 | "questStageId"
    // LINK difficultyType | uint16 (`DifficultyType`) | "difficultyType"
    int64_t questStageRewardGroupId = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

class QuestStageFirstClearReward {
public:
    int32_t questAreaId = 0;
    // LINK stageId | uint16 | "questStageId"
    // LINK difficultyType | uint16 (`DifficultyType`) | "difficultyType"
    int64_t rewardGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

// Who fights in a quest stage, and what it pays.
class QuestEnemyTables {
public:
protected:
    std::vector<QuestStageEnemyGroup> _questStageEnemyGroups;
    std::vector<QuestStageEnemy> _questStageEnemies;
    std::vector<QuestStageEnemySkill> _questStageEnemySkills;
    std::vector<QuestStageEnemyRune> _questStageEnemyRunes;
    std::vector<QuestStageReward> _questStageRewards;
    std::vector<QuestStageRewardGroup> _questStageRewardGroups;
    std::vector<QuestStageFirstClearReward> _questStageFirstClearRewards;
    GroupIndex<int64_t, QuestStageReward> _questStageRewardIndex;
};

}  // namespace talvek::parameter::master
