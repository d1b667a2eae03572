#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class PvpReward {
public:
    // LINK pvpType | enum `PvpType` (int32) | "pvpType"
    int32_t displayId = 0;
    int64_t rewardGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

class PvpElapsedTurnEffect {
public:
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;
    // LINK elapsedTurn | int16 | "elapsedTurn"
    // LINK hpLimitDecreaseRate | int16 | "hpLimitDecreaseRate"
    // LINK turnDamage | int16 | "turnDamage"

    void read(const VariantMap& row, const Data& data);
};

class PvpEnemyGroupCondition {
public:
    int32_t pvpEnemyGroupId = 0;
    int32_t pvpEnemyStrength = 0;
    int32_t conditionWinCount = 0;
    int32_t conditionQuestAreaId = 0;

    void read(const VariantMap& row, const Data& data);
};

class PvpEnemyGroup {
public:
    int32_t pvpEnemyGroupId = 0;
    std::string groupName;
    int32_t displayId = 0;
    int64_t latency = 0;

    void read(const VariantMap& row, const Data& data);
};

class PvpEnemy {
public:
    int32_t characterId = 0;
    int32_t level = 0;
    int32_t internalId = 0;
    int32_t pvpEnemyGroupId = 0;
    int32_t pvpEnemyStrength = 0;
    bool leaderFlag = false;

    void read(const VariantMap& row, const Data& data);
};

class PvpTitle {
public:
    int32_t pvpTitleId = 0;
    std::string pvpTitleName;
    std::string pvpTitleCcbiPathS;
    std::string pvpTitleCcbiPathL;
    int32_t starCount = 0;
    int32_t pvpRankMin = 0;
    int32_t pvpRateMin = 0;

    void read(const VariantMap& row, const Data& data);
};

// The arena.
class PvpTables {
public:
protected:
    std::vector<PvpReward> _pvpRewards;
    std::vector<PvpElapsedTurnEffect> _pvpElapsedTurnEffects;
    std::vector<PvpEnemyGroupCondition> _pvpEnemyGroupConditions;
    std::vector<PvpEnemyGroup> _pvpEnemyGroups;
    std::vector<PvpEnemy> _pvpEnemies;
    std::vector<PvpTitle> _pvpTitles;
};

}  // namespace talvek::parameter::master
