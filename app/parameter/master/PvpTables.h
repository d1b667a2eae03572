#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

// Who the opponent is: RIVAL is a group of the game's own.
enum class PvpType : int32_t { RIVAL = 2 };

class PvpReward {
public:
    PvpType pvpType{};
    // That of the rival group.
    int32_t displayId = 0;
    int64_t rewardGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

// Ends long battles: from a turn on everybody can have less HP and takes more damage. In percent.
class PvpElapsedTurnEffect {
public:
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;
    int32_t elapsedTurn = 0;
    int32_t hpLimitDecreaseRate = 0;
    int32_t turnDamage = 0;

    void read(const VariantMap& row, const Data& data);
};

// The strength that a rival group has from a number of defeats on, and the quest area that opens it.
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
    // Seconds from a defeat to the next fight.
    int64_t latency = 0;

    void read(const VariantMap& row, const Data& data);
};

// A member of a rival group at one strength.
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
    // The place of the week that it takes at least; 0 for any.
    int32_t pvpRankMin = 0;
    int32_t pvpRateMin = 0;

    void read(const VariantMap& row, const Data& data);
    bool isEarned(int32_t rate, int32_t rank) const;
};

// The arena.
class PvpTables {
public:
    const PvpReward* findPvpReward(PvpType type, int32_t displayId) const;
    const std::vector<PvpElapsedTurnEffect>& getPvpElapsedTurnEffects() const { return _pvpElapsedTurnEffects; }

    const std::vector<PvpEnemyGroup>& getPvpEnemyGroups() const { return _pvpEnemyGroups; }
    const PvpEnemyGroup* findPvpEnemyGroup(int32_t pvpEnemyGroupId) const;
    const PvpEnemyGroupCondition* findPvpEnemyGroupCondition(int32_t pvpEnemyGroupId, int32_t strength) const;
    // The strength that the group has after so many defeats.
    const PvpEnemyGroupCondition* findPvpEnemyGroupConditionWithWinCount(int32_t pvpEnemyGroupId, int32_t winCount) const;
    std::vector<const PvpEnemyGroupCondition*> findPvpEnemyGroupConditionWithAreaId(int32_t questAreaId) const;
    // Without neighbours of the same group.
    std::vector<const PvpEnemyGroupCondition*> findUniquePvpEnemyGroupConditionWithAreaId(int32_t questAreaId) const;
    std::vector<const PvpEnemy*> getPvpEnemyPtrList(int32_t pvpEnemyGroupId, int32_t strength) const;
    // The first member if none is marked.
    const PvpEnemy* findPvpEnemyLeader(int32_t pvpEnemyGroupId, int32_t strength) const;

    const PvpTitle* findPvpTitle(int32_t pvpTitleId) const;
    // The table begins with the highest title. A rank of 0 is none.
    const PvpTitle* findPvpTitleCurrent(int32_t rate, int32_t rank) const;
    // Null for who has all.
    const PvpTitle* findPvpTitleNext(int32_t rate, int32_t rank) const;

protected:
    std::vector<PvpReward> _pvpRewards;
    std::vector<PvpElapsedTurnEffect> _pvpElapsedTurnEffects;
    std::vector<PvpEnemyGroupCondition> _pvpEnemyGroupConditions;
    std::vector<PvpEnemyGroup> _pvpEnemyGroups;
    std::vector<PvpEnemy> _pvpEnemies;
    std::vector<PvpTitle> _pvpTitles;
};

}  // namespace talvek::parameter::master
