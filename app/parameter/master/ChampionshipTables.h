#pragma once

#include "app/parameter/master/ItemTables.h"
#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

// A rank of the championship, by battle points from `pointFrom` to `pointTo`.
class PvpEventRank {
public:
    int32_t eventId = 0;
    int32_t trainerSkillId = 0;
    int32_t rankId = 0;
    std::string rankTitle;
    int32_t pointTo = 0;
    int32_t pointFrom = 0;
    std::string bgFilePath;

    void read(const VariantMap& row, const Data& data);
    // The emblem's layout.
    std::string getRankIcon(bool middle) const;
};

// For the final places from `rankFrom` to `rankTo`.
class PvpEventRankingReward {
public:
    int32_t eventId = 0;
    int32_t internalId = 0;
    int32_t rankFrom = 0;
    int32_t rankTo = 0;
    int64_t rewardGroupId = 0;
    // The layout of the title; may be empty.
    std::string pvpEventTitle;

    void read(const VariantMap& row, const Data& data);
};

// A box of prizes to draw from. Who empties it gets the next level.
class PvpEventBoxGacha {
public:
    int32_t pvpEventBoxGachaRewardId = 0;
    int32_t pvpEventBoxGachaLevel = 0;
    int32_t eventId = 0;
    int32_t price = 0;
    int32_t priceItemId = 0;
    std::string pvpEventBoxGachaTitle;
    std::string headerImagePath;
    std::string bestRewardImagePath;

    void read(const VariantMap& row, const Data& data);
};

// A prize in a box.
class PvpEventBoxGachaReward {
public:
    int32_t pvpEventBoxGachaRewardId = 0;
    int32_t rewardInternalId = 0;
    GiftType giftType{};
    int32_t giftId = 0;
    int32_t count = 0;
    int32_t content = 0;
    bool bestRewardFlag = false;

    void read(const VariantMap& row, const Data& data);
};

// What a row of victories adds.
class PvpEventWinStreakBonus {
public:
    // HP and attack are rates, 0.1 being 10 percent; tickets are counted.
    enum BonusType : int32_t { HP = 1, ATTACK = 2, TICKET = 9 };

    int32_t eventId = 0;
    int32_t internalId = 0;
    int32_t winningStreakCount = 0;
    int32_t winningStreakBonusType = 0;
    float bonusIncremental = 0;

    void read(const VariantMap& row, const Data& data);
};

// The championship.
class ChampionshipTables {
public:
    const PvpEventRank* findPvpEventRank(int32_t eventId, int32_t points) const;
    const PvpEventRank* findPvpEventRankByRankId(int32_t eventId, int32_t rankId) const;
    const PvpEventRank* findPvpEventNextRank(int32_t eventId, int32_t points) const;
    // After more victories than the table knows, those of its longest row.
    std::vector<const PvpEventWinStreakBonus*> getPvpEventWinStreakBonusPtrList(int32_t eventId, int32_t winCount) const;

    const std::vector<PvpEventRankingReward>& getPvpEventRankingRewards() const { return _pvpEventRankingRewards; }
    const std::vector<PvpEventBoxGacha>& getPvpEventBoxGachas() const { return _pvpEventBoxGachas; }
    const std::vector<PvpEventBoxGachaReward>& getPvpEventBoxGachaRewards() const { return _pvpEventBoxGachaRewards; }

protected:
    std::vector<PvpEventRank> _pvpEventRanks;
    std::vector<PvpEventRankingReward> _pvpEventRankingRewards;
    std::vector<PvpEventBoxGacha> _pvpEventBoxGachas;
    std::vector<PvpEventBoxGachaReward> _pvpEventBoxGachaRewards;
    std::vector<PvpEventWinStreakBonus> _pvpEventWinStreakBonuses;
};

}  // namespace talvek::parameter::master
