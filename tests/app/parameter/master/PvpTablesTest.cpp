#include "tests/app/parameter/master/Tables.h"

namespace talvek::parameter::master {

using std::vector;

class PvpTablesTest : public TablesTest {};

TEST_F(PvpTablesTest, RivalsGrowWithTheirDefeats) {
    const Data& data = build(R"({
        "mPvpEnemyGroupCondition": [
            {"pvpEnemyGroupId": 1, "pvpEnemyStrength": 1, "conditionWinCount": 5, "conditionQuestAreaId": 8},
            {"pvpEnemyGroupId": 1, "pvpEnemyStrength": 2, "conditionWinCount": 10, "conditionQuestAreaId": 8},
            {"pvpEnemyGroupId": 2, "pvpEnemyStrength": 1, "conditionWinCount": 0, "conditionQuestAreaId": 8},
            {"pvpEnemyGroupId": 1, "pvpEnemyStrength": 3, "conditionWinCount": 20, "conditionQuestAreaId": 8}],
        "mPvpEnemy": [
            {"pvpEnemyGroupId": 1, "pvpEnemyStrength": 1, "internalId": 1},
            {"pvpEnemyGroupId": 1, "pvpEnemyStrength": 1, "internalId": 2, "leaderFlag": 1},
            {"pvpEnemyGroupId": 1, "pvpEnemyStrength": 2, "internalId": 3}]})");
    EXPECT_EQ(data.findPvpEnemyGroupConditionWithWinCount(1, 4), nullptr);
    EXPECT_EQ(data.findPvpEnemyGroupConditionWithWinCount(1, 5)->pvpEnemyStrength, 1);
    EXPECT_EQ(data.findPvpEnemyGroupConditionWithWinCount(1, 19)->pvpEnemyStrength, 2);
    EXPECT_EQ(column(data.findUniquePvpEnemyGroupConditionWithAreaId(8), &PvpEnemyGroupCondition::pvpEnemyGroupId),
              vector<int32_t>({1, 2, 1}));
    EXPECT_EQ(data.findPvpEnemyLeader(1, 1)->internalId, 2);
    EXPECT_EQ(data.findPvpEnemyLeader(1, 2)->internalId, 3);
    EXPECT_EQ(data.findPvpEnemyLeader(1, 3), nullptr);
}

TEST_F(PvpTablesTest, TitlesAreEarnedFromTheLastUp) {
    const Data& data = build(R"({"mPvpTitle": [
        {"pvpTitleId": 1, "pvpRateMin": 3000, "pvpRankMin": 10},
        {"pvpTitleId": 2, "pvpRateMin": 2000},
        {"pvpTitleId": 3, "pvpRateMin": 100}]})");
    const struct {
        int32_t rate, rank, current, next;
    } cases[] = {{2500, 50, 2, 1}, {3500, 10, 1, 0}, {3500, 0, 2, 1}, {150, 1, 3, 2}, {50, 0, 1, 3}};
    for (const auto& item : cases) {
        const PvpTitle* const next = data.findPvpTitleNext(item.rate, item.rank);
        EXPECT_EQ(data.findPvpTitleCurrent(item.rate, item.rank)->pvpTitleId, item.current) << item.rate;
        EXPECT_EQ(next ? next->pvpTitleId : 0, item.next) << item.rate;
    }
    EXPECT_EQ(build("{}").findPvpTitleCurrent(1, 1), nullptr);
}

TEST_F(PvpTablesTest, ChampionshipRanksGoByPoints) {
    const Data& data = build(R"({"mPvpEventRank": [
        {"eventId": 1, "rankId": 3, "pointFrom": 200, "pointTo": 299, "rankTitle": "S++"},
        {"eventId": 1, "rankId": 1, "pointFrom": 0, "pointTo": 99},
        {"eventId": 2, "rankId": 9, "pointFrom": 150, "pointTo": 180},
        {"eventId": 1, "rankId": 2, "pointFrom": 100, "pointTo": 199}]})");
    EXPECT_EQ(data.findPvpEventRank(1, 99)->rankId, 1);
    EXPECT_EQ(data.findPvpEventRank(1, 100)->rankId, 2);
    EXPECT_EQ(data.findPvpEventRank(1, 300), nullptr);
    EXPECT_EQ(data.findPvpEventNextRank(1, 99)->rankId, 2);
    EXPECT_EQ(data.findPvpEventNextRank(1, 250), nullptr);
    EXPECT_EQ(data.findPvpEventRankByRankId(1, 3)->getRankIcon(false),
              "ccbi/parts/eventBase/championship/rankEmblem/Splus+L.ccbi");
}

TEST_F(PvpTablesTest, LongStreaksKeepTheLastBonus) {
    const Data& data = build(R"({"mPvpEventWinStreakBonus": [
        {"eventId": 1, "internalId": 1, "winningStreakCount": 5}, {"eventId": 1, "internalId": 2, "winningStreakCount": 3},
        {"eventId": 1, "internalId": 3, "winningStreakCount": 5}, {"eventId": 2, "internalId": 4, "winningStreakCount": 9}]})");
    const auto bonuses = [&](int32_t winCount) {
        return column(data.getPvpEventWinStreakBonusPtrList(1, winCount), &PvpEventWinStreakBonus::internalId);
    };
    EXPECT_EQ(bonuses(4), vector<int32_t>());
    EXPECT_EQ(bonuses(5), vector<int32_t>({1, 3}));
    EXPECT_EQ(bonuses(9), vector<int32_t>({1, 3}));
}

TEST_F(PvpTablesTest, GuildsAnswerTheActivePolicies) {
    const char* const policies =
        R"({"mGuildPolicy": [{"guildPolicyId": 1, "deleteFlag": 1}, {"guildPolicyId": 2}, {"guildPolicyId": 3}],
                                    "mGuildConfig": [{"configType": 7, "configValue": "3rd"}]})";
    const Data& data = build(policies);
    EXPECT_EQ(column(data.getActiveGuildPolicyList(false), &GuildPolicy::guildPolicyId), vector<int32_t>({2}));
    EXPECT_EQ(column(data.getActiveGuildPolicyList(true), &GuildPolicy::guildPolicyId), vector<int32_t>({2, 3}));
    EXPECT_NE(data.findGuildPolicy(1), nullptr);
}

}  // namespace talvek::parameter::master
