#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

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
};

class PvpEventRankingReward {
public:
    int32_t eventId = 0;
    int32_t internalId = 0;
    int32_t rankFrom = 0;
    int32_t rankTo = 0;
    int64_t rewardGroupId = 0;
    std::string pvpEventTitle;

    void read(const VariantMap& row, const Data& data);
};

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

class PvpEventBoxGachaReward {
public:
    int32_t pvpEventBoxGachaRewardId = 0;
    int32_t rewardInternalId = 0;
    // LINK giftType | enum `GiftType` (int32) | "giftType"
    int32_t giftId = 0;
    int32_t count = 0;
    int32_t content = 0;
    bool bestRewardFlag = false;

    void read(const VariantMap& row, const Data& data);
};

class PvpEventWinStreakBonus {
public:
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
protected:
    std::vector<PvpEventRank> _pvpEventRanks;
    std::vector<PvpEventRankingReward> _pvpEventRankingRewards;
    std::vector<PvpEventBoxGacha> _pvpEventBoxGachas;
    std::vector<PvpEventBoxGachaReward> _pvpEventBoxGachaRewards;
    std::vector<PvpEventWinStreakBonus> _pvpEventWinStreakBonuses;
};

}  // namespace talvek::parameter::master
