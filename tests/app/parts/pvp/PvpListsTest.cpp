/*
 * Tests the lists of the PvP pages and the drops of a fight. The fixture loads the sample rules,
 * the tests queue server answers with `willAnswer`, and `finish` lets the requests run to their
 * end. The ranking and the deck opened from it are checked against the shared `Pvp` instance,
 * whose users and update time the tests change directly.
 */
#include "app/api/pvp/ApiPvp.h"
#include "app/parameter/user/Pvp.h"
#include "app/parts/pvp/PvpArena.h"
#include "app/parts/pvp/PvpBattleLog.h"
#include "app/parts/pvp/PvpBattleSetup.h"
#include "app/parts/pvp/PvpRanking.h"
#include "app/parts/pvp/PvpUserDeck.h"
#include "engine/widget/Control.h"
#include "lib/UnixTime.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"

namespace talvek::parts {

namespace {

using parameter::user::Pvp;

class PvpListsTest : public ScriptedScreenTest {
protected:
    PvpListsTest() { sampleRules(); }
};

}  // namespace

TEST(PvpBattleLogCellTest, TellsTheLargestUnitOfTimeAndAtLeastAMinute) {
    // Whole units are cut off, not rounded: 3599 seconds are 59 minutes and 86399 are 23 hours.
    // Times under a minute, and even negative ones, are told as one minute.
    const std::pair<int64_t, const char*> cases[] = {
        {-5, "1분 전"}, {30, "1분 전"}, {3599, "59분 전"}, {86399, "23시간 전"}, {3 * 86400 + 5, "3일 전"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(PvpBattleLogCell::getElapsedText(seconds), text);
}

TEST_F(PvpListsTest, ARankingWithoutATimeOfTheNextCountIsNotAskedForAgainAndAgain) {
    // The answer carries no `rtua`, unlike the one in the next test. The user id is larger than 32
    // bits can hold.
    willAnswer(R"({"prl": [{"ui": 5000000000, "un": "멀리", "ul": 3, "pRate": 1200, "pRank": 4}]})");
    PvpRanking::create()->open();
    ASSERT_TRUE(finish());
    settle();
    ASSERT_TRUE(finish());
    stage.frames(100);
    EXPECT_TRUE(reads("4위"));
    EXPECT_EQ(Pvp::getInstance()->currentRankedUsers.size(), 1u);
}

TEST_F(PvpListsTest, ADeckOutlivesTheRankingThatItCameFrom) {
    Pvp& pvp = *Pvp::getInstance();
    // With the next count 1000 seconds away, the ranking opens with the user placed here and asks
    // for nothing.
    pvp.rankingUpdateDatetime = UnixTime::getInstance()->getSecondsAfter(1000);
    pvp.currentRankedUsers.emplace_back().name = "옛 순위";
    PvpRanking::create()->open();
    settle();
    willAnswer(R"({"ed": {}})");
    press(find<PvpRankingCell>());
    ASSERT_TRUE(finish());
    settle();
    ASSERT_TRUE(find<PvpUserDeck>());

    willAnswer(R"({"rtua": 65, "prl": [{"ui": 7, "un": "새 순위", "ul": 3, "pRate": 1200, "pRank": 1}]})");
    // Zero makes the ranking out of date. On the next frame its cells are gone and a new list is
    // requested, while the deck stays open.
    pvp.rankingUpdateDatetime = 0;
    stage.frame();
    EXPECT_FALSE(find<PvpRankingCell>());
    ASSERT_TRUE(finish());
    settle();
    EXPECT_TRUE(reads("새 순위"));
    // The ranking now holds the new user, so the old name can come only from the deck.
    EXPECT_TRUE(reads("옛 순위"));
}

// The last of the sample's three rivals waits for an area.
TEST_F(PvpListsTest, ALockedRivalHasNoButtonToPress) {
    pvp::createRivalList()->open(stage.scene());
    settle();
    std::vector<bool> canBePressed;
    for (const auto* const rival : findAll<PvpArenaEnemyCell>())
        canBePressed.push_back(rival->layout()->getVariableAs<Control*>("_btnReceive")->isEnabled());
    EXPECT_EQ(canBePressed, (std::vector<bool>{true, true, false}));
}

TEST_F(PvpListsTest, DropsComeInTheOrderOfTheEnemies) {
    willAnswer(R"({"us": {}, "drl": [{"ii": 7, "c": 70}, {"ii": 3, "c": 30}, {"ii": 5, "c": 50}, {"ii": 3, "c": 1}]})");
    std::vector<int> coins;
    auto* const request = api::PvpFight::create();
    request->onStart([&coins](const api::PvpFight::Start& start) {
        for (const auto& drop : start.drops) coins.push_back(drop.coin);
    });
    request->fight({}, 1);
    ASSERT_TRUE(finish());
    // Sorted by `ii`, not by arrival: 3, 5, 7. Enemy 3 comes twice and its first entry counts, so
    // the coins are 30 and not 1.
    EXPECT_EQ(coins, (std::vector<int>{30, 50, 70}));
}

}  // namespace talvek::parts
