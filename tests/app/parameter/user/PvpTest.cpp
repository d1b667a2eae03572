/*
 * Checks the weekly closing time of Pvp, the return of rivals and the limits of the battle logs.
 * The first two tests set up rules and then ask static functions of Pvp, which find the clock and
 * the player's win counts by themselves. Logs are kept twice, in the Pvp instance and in the
 * player, and the two stores have different limits.
 */
#include "app/parameter/user/Pvp.h"

#include "engine/base/Text.h"
#include "tests/app/parameter/user/Player.h"

namespace talvek::parameter::user {

class PvpTest : public PlayerTest {};

TEST_F(PvpTest, IsClosedForSomeHoursOfTheWeek) {
    // Sunday, 13 September 2020, 0:00 UTC.
    constexpr int64_t SUNDAY = 1599955200, HOUR = 3600, DAY = 24 * HOUR;
    // The closed time begins on weekday, with 0 for Sunday, at hour and lasts for hours. Twelve
    // hours from Saturday 20:00 reach into the next week, to Sunday 8:00, so at 5:00 there are 3
    // hours left. Forty hours from Monday 20:00 end on Wednesday at 12:00, 36 hours after Tuesday
    // 0:00.
    const struct {
        const char *weekday, *hour, *hours;
        int64_t time, left;
    } cases[] = {
        {"0", "15", "6", SUNDAY + 14 * HOUR, 0},
        {"0", "15", "6", SUNDAY + 16 * HOUR + 1800, 4 * HOUR + 1800},
        // The whole hour of the opening counts as closed.
        {"0", "15", "6", SUNDAY + 21 * HOUR + 2400, -2400},
        {"0", "15", "6", SUNDAY + 22 * HOUR, 0},
        {"0", "15", "6", SUNDAY + DAY + 16 * HOUR, 0},
        {"6", "20", "12", SUNDAY - 2 * HOUR, 10 * HOUR},
        {"6", "20", "12", SUNDAY + 5 * HOUR, 3 * HOUR},
        {"6", "20", "12", SUNDAY + 9 * HOUR, 0},
        {"1", "20", "40", SUNDAY + 2 * DAY, 36 * HOUR},
    };
    for (const auto& each : cases) {
        // The hour goes to configType 112 and the weekday to 113, so the arguments don't follow
        // the order of the struct.
        build(format(R"({"mConfig": [{"configType": 112, "configValue": "%s"}, {"configType": 113, "configValue": "%s"},
                                     {"configType": 114, "configValue": "%s"}]})",
                     each.hour, each.weekday, each.hours)
                  .c_str());
        UnixTime::getInstance()->initWithUnixTime(each.time);
        // 0 means open, and a negative value still means closed: at 21:40 the end at 21:00 is 2400
        // seconds past.
        EXPECT_EQ(Pvp::getRemainingTimeUntilReopening(), each.left) << each.weekday << " " << (each.time - SUNDAY) / HOUR;
    }
}

TEST_F(PvpTest, RivalsReturnStrongerAfterATime) {
    build(R"({
        "mPvpEnemyGroup": [{"pvpEnemyGroupId": 1, "latency": 3600}],
        "mPvpEnemyGroupCondition": [
            {"pvpEnemyGroupId": 1, "pvpEnemyStrength": 1, "conditionWinCount": 0, "conditionQuestAreaId": 1},
            {"pvpEnemyGroupId": 1, "pvpEnemyStrength": 2, "conditionWinCount": 3, "conditionQuestAreaId": 2}],
        "mQuestStage": [{"questAreaId": 2, "questStageId": 1, "difficultyType": 1}]
    })");
    const master::PvpEnemyGroup* group = rules().findPvpEnemyGroup(1);
    // Without a win count the first row applies. Area 1 has no stages in these rules and doesn't
    // hold the rival back.
    EXPECT_EQ(player().getPvpEnemyStrength(group), 1);
    EXPECT_TRUE(Pvp::canBattleRival());

    player().pvpWinCounts.push_back(std::make_unique<PvpWinCount>());
    PvpWinCount& wins = *player().pvpWinCounts.back();
    wins.pvpEnemyGroupId = 1;
    wins.winCount = 1;
    wins.lastWinDatetime = NOW - 100;
    // The latency of 3600 less the 100 seconds since the win leaves 3500.
    EXPECT_EQ(Pvp::getRematchTime(group), 3500);
    EXPECT_FALSE(Pvp::canBattleRival());
    wins.lastWinDatetime = NOW - 3601;
    // 3601 seconds are past the latency, and the result is 0 rather than -1.
    EXPECT_EQ(Pvp::getRematchTime(group), 0);
    EXPECT_TRUE(Pvp::canBattleRival());
    // Three wins reach the second row. The strength rises to 2 although area 2 is not cleared; it
    // is the battle that the area holds back.
    wins.winCount = 3;
    EXPECT_EQ(player().getPvpEnemyStrength(group), 2);
    EXPECT_FALSE(Pvp::canBattleRival()) << "its quest area is not cleared";
}

TEST_F(PvpTest, KeepsTheLatestLogs) {
    // Both stores get twelve logs and drop the oldest. Pvp keeps 10, so ids 12 to 3 remain and 2
    // is gone; the player keeps 11, so 2 is still there as the last one.
    for (int id = 1; id <= 12; ++id) {
        BattleLog log;
        log.internalId = id;
        Pvp::getInstance()->addAttackLog(log);
        player().addAttackBattleLog(std::make_unique<BattleLog>(log));
    }
    EXPECT_EQ(Pvp::getInstance()->battleLogs.size(), 10u);
    EXPECT_EQ(Pvp::getInstance()->battleLogs.front().internalId, 12);
    EXPECT_FALSE(Pvp::getInstance()->getBattleLog(2));
    EXPECT_EQ(player().attackBattleLogs.size(), 11u);
    EXPECT_EQ(player().attackBattleLogs.back()->internalId, 2);
}

}  // namespace talvek::parameter::user
