#pragma once

#include "app/parameter/master/QuestTables.h"
#include "app/parameter/master/RuneTables.h"

namespace talvek::parameter::master {

// One of the groups that a wave of a stage is drawn from.
class QuestStageEnemyGroup : public QuestStageID {
public:
    // From 1.
    int32_t wave = 0;
    int64_t questEnemyGroupId = 0;
    // The weight of the draw.
    float rate = 0;
    // The wave is this group's until the player has cleared the stage.
    bool additionalBossFlag = false;
    // Where the enemies stand.
    std::string locatorPath;

    void read(const VariantMap& row, const Data& data);
};

class QuestStageEnemy {
public:
    int32_t characterId = 0;
    int32_t level = 0;
    // Its number within the group.
    int32_t internalId = 0;
    int64_t questEnemyGroupId = 0;
    bool bossFlag = false;
    bool knockDownFlag = false;

    void read(const VariantMap& row, const Data& data);
};

// Replaces the skill in a slot of an enemy.
class EnemySkill {
public:
    // The enemy within its group.
    int32_t internalId = 0;
    // 0 leaves the slot empty.
    int32_t skillId = 0;
    int32_t level = 0;
    int32_t slot = 0;

    void read(const VariantMap& row, const Data& data);
};

class QuestStageEnemySkill : public EnemySkill {
public:
    int64_t questEnemyGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

class QuestStageEnemyRune : public EnemyRune {
public:
    int64_t questEnemyGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

// An entry of a stage's rewards.
class QuestStageReward {
public:
    int64_t questStageRewardGroupId = 0;
    int64_t rewardGroupId = 0;
    float rate = 0;

    void read(const VariantMap& row, const Data& data);
};

// Which rewards a stage pays, and when.
class QuestStageRewardGroup : public QuestStageID {
public:
    int64_t questStageRewardGroupId = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

class QuestStageFirstClearReward : public QuestStageID {
public:
    int64_t rewardGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

// Who fights in a quest stage, and what it pays.
class QuestEnemyTables {
public:
    std::vector<const QuestStageEnemyGroup*> findQuestStageEnemyGroups(const QuestStage* stage) const;
    std::vector<const QuestStageEnemyGroup*> findQuestStageEnemyGroupsWithoutAdditionalWave(const QuestStage* stage) const;
    std::vector<const QuestStageEnemy*> findQuestStageEnemies(const QuestStageEnemyGroup* group) const;
    std::vector<const EnemySkill*> findQuestStageEnemySkills(const QuestStageEnemy* enemy) const;
    std::vector<const EnemyRune*> findQuestStageEnemyRunes(const QuestStageEnemy* enemy) const;

    // What the stage pays now: the last entry of its table first.
    std::vector<const Reward*> findQuestStageRewards(const QuestStage* stage) const;
    std::vector<const Reward*> findQuestStageAwakenRewards(const QuestStage* stage) const;
    // Each reward of the area's stages once.
    std::vector<const Reward*> findQuestAreaRewards(const QuestArea* area, DifficultyType difficulty) const;
    std::vector<const Reward*> findQuestAreaAwakenRewards(const QuestArea* area, DifficultyType difficulty) const;
    bool hasQuestAreaRuneReward(int32_t questAreaId, DifficultyType difficulty) const;
    // Whether the first clear of any stage in the area and difficulty pays a gem.
    bool hasGemInTheQuestStageFirstClearReward(const QuestStageID* stage) const;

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
