/*
 * Checks the headers that show energy, level and money, and the balloons that open from them. The
 * fixture fixes the clock and builds a small set of rules, so each countdown and percentage can be
 * worked out by hand. Tests write to the player's state directly; a header shows that only after
 * an event, a frame or a call to reflesh(), depending on the test.
 */
#include "app/parts/common/CommonEnergyHeader.h"
#include "app/parts/common/CommonMoneyChange.h"
#include "app/parts/common/UserInfoHeader.h"
#include "engine/text/Label.h"
#include "lib/Events.h"
#include "tests/app/parameter/user/Player.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

const Sample change("CommonMoneyChange", [] {
    auto* const node = CommonMoneyChange::create();
    node->setup(1234567, 1230000);
    return node;
});

struct HeadersTest : PartsTest {
    void SetUp() override {
        PartsTest::SetUp();
        // Without a fixed clock the countdowns would depend on when the test runs.
        UnixTime::getInstance()->initWithUnixTime(NOW);
        parameter::master::Data::Tables tables;
        buildRules(R"({
            "mConfig": [{"configType": 105, "configValue": "5"}, {"configType": 107, "configValue": "60"},
                        {"configType": 108, "configValue": "1800"}],
            "mUserLevel": [{"level": 1, "totalExp": 0}, {"level": 2, "totalExp": 1000}, {"level": 3, "totalExp": 2000}]})");
    }

    static std::string text(const BuilderNode* part, const char* member) {
        return part->getVariableAs<Label*>(member)->getString();
    }
    static parameter::user::UserState& state() { return player().state; }

    static constexpr int64_t NOW = 1600000000;
};

}  // namespace

TEST_F(HeadersTest, AnEnergyCountsDownToItsNextPointUntilItIsFull) {
    state().maxFirstEnergy = 20;
    // At 60 seconds a point, 125 seconds mean three points are missing, so 17 of 20, with 125 -
    // 120 = 5 seconds to the next. Ten seconds later 115 remain: two points are missing and 55
    // seconds are left.
    state().firstEnergyMaxRecoveryDatetime = NOW + 125;
    // Full from this very moment on, so the second energy shows no rest time.
    state().secondEnergyMaxRecoveryDatetime = NOW;
    auto* const header = CommonEnergyHeader::createFromCCB();
    stage.scene()->addChild(header);
    const SceneNode* const restTime = header->getVariable("_labelFirstEnergyRestTime");
    EXPECT_EQ(text(header, "_labelFirstEnergy"), "17/20");
    EXPECT_EQ(text(header, "_labelFirstEnergyRestTime"), " 0:05");
    EXPECT_EQ(text(header, "_labelSecondEnergy"), "5/5");
    EXPECT_FALSE(header->getVariable("_labelSecondEnergyRestTime")->isVisible());

    UnixTime::getInstance()->initWithUnixTime(NOW + 10);
    stage.frame(1);
    EXPECT_EQ(text(header, "_labelFirstEnergy"), "18/20");
    EXPECT_EQ(text(header, "_labelFirstEnergyRestTime"), "0:55");
    EXPECT_TRUE(restTime->isVisible());

    // A quest was paid: what shows waits for the server's news.
    header->animateFirstEnergy(-8);
    // 18 - 8 = 10 is shown although the player's state was not touched. The event below makes the
    // header read the state again, which is full by then.
    stage.frame(1);
    EXPECT_EQ(text(header, "_labelFirstEnergy"), "10/20");
    UnixTime::getInstance()->initWithUnixTime(NOW + 125);
    stage.dispatcher->dispatch(event::ENERGY_CHANGED);
    EXPECT_EQ(text(header, "_labelFirstEnergy"), "20/20");
    EXPECT_FALSE(restTime->isVisible());
}

TEST_F(HeadersTest, AHeaderThatGoesLeavesTheOthersTheirNews) {
    auto* const old = CommonEnergyHeader::createFromCCB();
    auto* const next = CommonEnergyHeader::createFromCCB();
    stage.scene()->addChild(old);
    stage.scene()->addChild(next);
    // Both headers listen for the same event, and the one that leaves may take only its own
    // listener with it.
    old->removeFromParent();
    state().maxFirstEnergy = 7;
    stage.dispatcher->dispatch(event::ENERGY_CHANGED);
    EXPECT_EQ(text(next, "_labelFirstEnergy"), "7/7");
}

TEST_F(HeadersTest, LevelAndMoney) {
    auto* const header = UserInfoHeader::create();
    // More than 32 bits can hold, and shown as the cap of 99,999,999.
    player().coin = 5'000'000'000;
    player().paidGem = 1000;
    player().freeGem = 234;
    const struct {
        int level, exp;
        const char* percentage;
    } cases[] = {{1, 0, "0%"}, {1, 290, "29%"}, {1, 999, "99%"}, {2, 1500, "50%"}};
    for (const auto& c : cases) {
        state().level = c.level;
        state().totalExp = c.exp;
        header->reflesh();
        EXPECT_EQ(text(header, "_labelLeverPercentage"), c.percentage);
        EXPECT_FALSE(header->getVariable("_levelMaxSp")->isVisible());
    }
    EXPECT_EQ(text(header, "_labelCoin"), "99,999,999");
    EXPECT_EQ(text(header, "_labelGem"), "1,234");

    // The last level in the table has no next one to measure against, so the mark for the highest
    // level replaces the percentage.
    state().level = 3;
    header->reflesh();
    EXPECT_TRUE(header->getVariable("_levelMaxSp")->isVisible());
    EXPECT_FALSE(header->getVariable("_labelLeverPercentage")->isVisible());
}

TEST_F(HeadersTest, OneBalloonAtATimeAndASecondTapClosesIt) {
    auto* const header = UserInfoHeader::create();
    header->setPosition(160, 500);
    stage.scene()->addChild(header);
    const auto open = [&] {
        // Puts both counts into one number, tens for the energy balloon and ones for the arena's.
        // Two open balloons would give 11.
        return header->getVariable("_nodeEnergyTips")->getChildrenCount() * 10 +
               header->getVariable("_nodeArenaTips")->getChildrenCount();
    };
    const struct {
        const char* button;
        size_t open;
    } taps[] = {{"_buttonFirstEnergy", 10}, {"_buttonFirstEnergy", 0}, {"_buttonFirstEnergy", 10}, {"_buttonSecondEnergy", 1}};
    for (const auto& t : taps) {
        tap(header->getVariable(t.button));
        settle();
        EXPECT_EQ(open(), t.open);
    }
    // The balloon left open by the last tap has to close with the change of layout.
    header->setSimpleLayout(true);
    EXPECT_EQ(open(), 0u);
}

TEST_F(HeadersTest, MoneyChangesShowWhetherItIsAGainOrTooMuch) {
    auto* const change = CommonMoneyChange::create();
    const struct {
        int after;
        Color3B color;
    } cases[] = {{200, Color3B::GREEN}, {100, Color3B::WHITE}, {-5, Color3B::RED}};
    // Each amount is compared with 100: 200 is a gain, 100 is no change and -5 is more than there
    // was to spend.
    for (const auto& c : cases) {
        change->setup(100, c.after);
        EXPECT_EQ(change->getVariable("after")->getColor(), c.color) << c.after;
    }
}

}  // namespace talvek::parts
