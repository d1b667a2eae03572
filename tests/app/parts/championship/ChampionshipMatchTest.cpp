/*
 * Checks a championship match from the panel to the booked result, against queued answers and a
 * stopped clock. The lower tests send one request each and look at what is made of its answer:
 * opponents, drops and rewards. The upper ones drive the panel by its buttons and move the clock
 * to see which texts, battles and bonuses follow. The last test goes all the way into a battle and
 * compares its fighters with the player's own.
 */
#include "app/parts/championship/ChampionshipMatch.h"

#include "app/api/ApiUtil.h"
#include "app/api/championship/ApiPvpEvent.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/championship/ChampionshipTop.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "engine/base/Text.h"
#include "lib/UnixTime.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"

namespace talvek::parts {

namespace {

using parameter::EventManager;

constexpr int EVENT = 40, TICKET = 1110001;
constexpr int64_t DURING = 1773300000;

class ChampionshipMatchTest : public ScriptedScreenTest {
protected:
    ChampionshipMatchTest() {
        // The info has to exist before a panel or request reads it. It is shared through the event
        // manager, so every test gets a new one and no points or decks stay from the test before.
        auto& info = EventManager::getInstance()->championshipInfo = std::make_unique<parameter::ChampionshipInfo>();
        info->event = sampleRules().findEventByEventId(EVENT);
        info->gachaLevel = 1;
        info->alreadyReadNovelFlag = true;
        // Periods and streaks are compared with the clock, so it stands still until a test moves
        // it.
        UnixTime::getInstance()->stopAt(DURING);
    }

    ChampionshipTop* showPanel() {
        auto* const panel = ChampionshipTop::create();
        stage.engine->runningScene()->addChild(panel);
        panel->setPoint(EVENT, 420);
        return panel;
    }
};

}  // namespace

// A draw counts for neither side: a win and a draw make a win, a win and a loss make a draw. The
// order of the rounds doesn't matter.
TEST(ChampionshipResultTest, WinsCountAgainstLosses) {
    constexpr auto WIN = BattleResultType::WIN, LOSE = BattleResultType::LOSE, DRAW = BattleResultType::DRAW;
    const BattleResultType cases[][3] = {{WIN, WIN, WIN},   {WIN, DRAW, WIN},   {DRAW, WIN, WIN},   {WIN, LOSE, DRAW},
                                         {LOSE, WIN, DRAW}, {DRAW, DRAW, DRAW}, {DRAW, LOSE, LOSE}, {LOSE, LOSE, LOSE}};
    for (const auto& [first, second, overall] : cases) EXPECT_EQ(championship::overallResult(first, second), overall);
}

TEST_F(ChampionshipMatchTest, AnOpponentKeepsHisIdAndLosesWhatTheTablesLack) {
    // The id is larger than 32 bits hold, so it must stay an int64_t all the way. Round 3 doesn't
    // exist and is dropped, and round 1 has no deck. In round 2 the unknown character 999999 is
    // left out, and the fighters close up: bc2 comes to index 0 and two remain.
    willAnswer(R"({"eui": 5000000000, "en": "멀리", "eubp": 7, "epebd": [
        {"rt": 3, "d": {"bc1": {"ci": 100101}}},
        {"rt": 2, "d": {"bc2": {"ci": 100201}, "bc3": {"ci": 999999}, "bc4": {"ci": 100101}}}]})");
    api::PvpEventBattleMatching::Opponent opponent;
    auto* const request = api::PvpEventBattleMatching::create();
    request->onMatch([&opponent](const auto& found) { opponent = found; });
    request->request(EVENT, false);
    ASSERT_TRUE(finish());
    EXPECT_EQ(opponent.userId, 5000000000);
    EXPECT_TRUE(opponent.decks[0].empty());
    ASSERT_EQ(opponent.decks[1].size(), 2u);
    EXPECT_EQ(opponent.decks[1][0]->master->characterId, 100201);
}

TEST_F(ChampionshipMatchTest, DropsGoToTheirRoundsInOrder) {
    // Here w is the round, counted from 1, so the entries with 0 and 3 are dropped. Within a round
    // the drops are sorted by ii and not by their place in the answer: in round 1, ii 10 with 1
    // coin comes before ii 20 with 2.
    willAnswer(R"({"us": {}, "drl": [{"w": 1, "ii": 20, "c": 2}, {"w": 2, "ii": 10, "c": 3}, {"w": 1, "ii": 10, "c": 1},
        {"w": 0, "ii": 1, "c": 9}, {"w": 3, "ii": 1, "c": 9}]})");
    std::vector<std::vector<int>> coins(2);
    auto* const request = api::PvpEventBattleStart::create();
    request->onStart([&coins](const auto& start) {
        for (const size_t round : {0, 1})
            for (const auto& drop : start.drops[round]) coins[round].push_back(drop.coin);
    });
    request->request(EVENT, 1, false, {});
    ASSERT_TRUE(finish());
    EXPECT_EQ(coins, (std::vector<std::vector<int>>{{1, 2}, {3}}));
}

TEST_F(ChampionshipMatchTest, AMatchIsBookedWithoutAScreenAndAfterTheChampionship) {
    // A hundred days later, in seconds: a match that was begun is still booked after the end.
    UnixTime::getInstance()->stopAt(DURING + 100 * 86400);
    // Taken before the request, since the player may already hold some; the checks compare the
    // gain.
    const auto coins = player().coin, medals = player().pvpPoint;
    const int tickets = player().getItemCount(TICKET);
    willAnswer(R"({"us": {}, "pr": 4, "agtc": 3, "pp": 10, "opep": {"beforeBattlePoint": 420, "afterBattlePoint": 520}})");
    const auto argument = championship::createMatch(sampleRules().findEventByEventId(EVENT), {});
    scene::BattleResult result;
    result.argument = argument;
    result.reward.coin = 50;
    auto* const request = api::PvpEventBattleFinish::create();
    // The reward of the battle gives the coins, the answer gives the medals, tickets and points.
    // The null stands where a screen would be, so booking can't depend on one.
    request->onFinish(EVENT, result.reward, nullptr);
    request->request(EVENT, result, BattleResultType::WIN);
    ASSERT_TRUE(finish());
    EXPECT_EQ(player().coin, coins + 50);
    EXPECT_EQ(player().pvpPoint, medals + 10);
    EXPECT_EQ(player().getItemCount(TICKET), tickets + 3);
    EXPECT_EQ(EventManager::getInstance()->championshipInfo->battlePoint, 520);
}

TEST_F(ChampionshipMatchTest, ThePanelFollowsTheClock) {
    ChampionshipTop* const panel = showPanel();
    int battles = 0;
    panel->onBattle = [&battles] { ++battles; };
    // Three wins give 6%, 2% for each. The streak ends 65 seconds from now, shown as 01:05, while
    // the period begins in 60 seconds, so no distance to the next rank is shown yet.
    panel->setConsecutiveVictorysCount(EVENT, 3, DURING + 65);
    panel->setPeriod(DURING + 60, DURING + 70);
    EXPECT_TRUE(reads("다음 랭크까지: -"));
    EXPECT_TRUE(reads("+6%"));
    EXPECT_TRUE(reads("01:05"));

    // The first second of the period already counts. From the 420 points of the panel, 80 are
    // missing to the next rank.
    UnixTime::getInstance()->stopAt(DURING + 60);
    press("_battleButton");
    EXPECT_EQ(battles, 1);
    EXPECT_TRUE(reads("다음 랭크까지:80"));
    EXPECT_FLOAT_EQ(panel->hpBonus, 0.06f);

    // Past both the period and the streak: the button starts no battle, and the bonus falls back
    // to 0.
    UnixTime::getInstance()->stopAt(DURING + 71);
    press("_battleButton");
    EXPECT_EQ(battles, 1);
    EXPECT_TRUE(reads("천도잔 기간이 아닙니다."));
    EXPECT_FALSE(reads("연승 중"));
    EXPECT_EQ(panel->hpBonus, 0);
}

TEST_F(ChampionshipMatchTest, AStreakRaisesTheFightersUntilItsTimeIsOver) {
    stage.engine->setNotificationNode(SceneNode::create());
    player().state.secondEnergy = 5;
    for (const int id : {1, 2}) {
        auto fighter = api::ApiUtil::convertToBattleCharacter({{"ci", 100101}, {"h", 1000}, {"a", 200}}, api::Owner::player());
        fighter->userBattleCharacterId = id;
        player().battleCharacters.push_back(std::move(fighter));
    }
    // One fighter for each of the two rounds, by the ids given above.
    EventManager::getInstance()->setChampionshipAttackDeck({{{1}, {2}}});

    // The remaining time in the answer is a moment on the clock and not a span. One second before
    // now the streak is over; exactly now it still counts.
    for (const bool isOver : {true, false}) {
        willAnswer(format(R"({"battlePoint": 0, "battlePointRank": 1, "boxGachaLevel": 1, "ticketCount": 0,
            "winningStreakCount": 2, "winStreakBonusRemainingTime": %lld})",
                          static_cast<long long>(DURING - isOver))
                       .c_str());
        // The answers are queued in the order of the requests: the panel's state, the opponent,
        // then the start of the battle.
        willAnswer(R"({"eui": 7, "en": "상대", "eubp": 0,
            "epebd": [{"rt": 1, "d": {"bc1": {"ci": 100201, "h": 9}}}, {"rt": 2, "d": {"bc1": {"ci": 100201, "h": 9}}}]})");
        willAnswer(R"({"us": {"se": 4}, "drl": []})");
        scene::Manager::getInstance()->changeScene("ChampionshipTop", nullptr, scene::Manager::REPLACE);
        for (const char* const button : {"_battleButton", "_decideButton"}) {
            settle();
            ASSERT_TRUE(finish());
            stage.frames(40);
            press(button);
        }
        ASSERT_TRUE(finish());
        EXPECT_EQ(sent.back().at("wsbrf").asBool(), isOver);
        // The battle appears some frames after the last answer; the bound keeps a failed start
        // from hanging the test.
        for (int frame = 0; frame < 200 && !scene::Battle::s_Instance; ++frame) stage.frames(1);
        ASSERT_TRUE(scene::Battle::s_Instance);
        const auto& fighter = *scene::Battle::s_Instance->getBattleArgument()->partyList.at(1).members.at(0);
        // Two wins give 4%: 1000 becomes 1040 and 200 becomes 208. The player's own fighter stays
        // at 1000, so the bonus must go to the battle's fighters and not into his data, where it
        // would add up.
        EXPECT_FLOAT_EQ(fighter.hp, isOver ? 1000 : 1040);
        EXPECT_FLOAT_EQ(fighter.attack, isOver ? 200 : 208);
        EXPECT_EQ(player().findBattleCharacterById(2)->hp, 1000);
        settle();
    }
}

}  // namespace talvek::parts
