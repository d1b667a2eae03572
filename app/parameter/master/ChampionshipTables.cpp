#include "app/parameter/master/ChampionshipTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void PvpEventRank::read(const VariantMap& row, const Data&) {
    eventId = rowInt(row, "eventId");
    trainerSkillId = rowInt(row, "traineinternalIdrSkillId");
    rankId = rowInt(row, "rankId");
    rankTitle = rowText(row, "rankTitle");
    pointTo = rowInt(row, "pointTo");
    pointFrom = rowInt(row, "pointFrom");
    bgFilePath = rowText(row, "bgFilePath");
}

void PvpEventRankingReward::read(const VariantMap& row, const Data&) {
    eventId = rowInt(row, "eventId");
    internalId = rowInt(row, "internalId");
    rankFrom = rowInt(row, "rankFrom");
    rankTo = rowInt(row, "rankTo");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    pvpEventTitle = rowText(row, "pvpEventTitle");
}

void PvpEventBoxGacha::read(const VariantMap& row, const Data&) {
    pvpEventBoxGachaRewardId = rowInt(row, "pvpEventBoxGachaRewardId");
    pvpEventBoxGachaLevel = rowInt(row, "pvpEventBoxGachaLevel");
    eventId = rowInt(row, "eventId");
    price = rowInt(row, "price");
    priceItemId = rowInt(row, "priceItemId");
    pvpEventBoxGachaTitle = rowText(row, "pvpEventBoxGachaTitle");
    headerImagePath = rowText(row, "headerImagePath");
    bestRewardImagePath = rowText(row, "bestRewardImagePath");
}

void PvpEventBoxGachaReward::read(const VariantMap& row, const Data&) {
    pvpEventBoxGachaRewardId = rowInt(row, "pvpEventBoxGachaRewardId");
    rewardInternalId = rowInt(row, "rewardInternalId");
    giftId = rowInt(row, "giftId");
    count = rowInt(row, "count");
    content = rowInt(row, "content");
    bestRewardFlag = rowBool(row, "bestRewardFlag");
}

void PvpEventWinStreakBonus::read(const VariantMap& row, const Data&) {
    eventId = rowInt(row, "eventId");
    internalId = rowInt(row, "internalId");
    winningStreakCount = rowInt(row, "winningStreakCount");
    winningStreakBonusType = rowInt(row, "winningStreakBonusType");
    bonusIncremental = rowFloat(row, "bonusIncremental");
}

}  // namespace talvek::parameter::master
