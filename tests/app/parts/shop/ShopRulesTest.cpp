/*
 * Checks the rules behind the shop without opening a screen: how often something can be bought,
 * how much a player of a given age may still pay, which reminders are scheduled, and how gachas
 * and goods are filtered and sorted. The first group of tests runs on a stopped clock, because
 * resets and ages depend on the current time. The second group builds small master tables and a
 * player, since its results depend on what the player already owns.
 */
#include <gtest/gtest.h>
#include "app/parameter/master/RareGacha.h"
#include "app/parameter/user/Data.h"
#include "app/parts/shop/GoodsState.h"
#include "app/parts/shop/PurchaseLimits.h"
#include "app/parts/shop/ShopHelper.h"
#include "app/parts/shop/ShopTabs.h"
#include "engine/host/Jni.h"
#include "engine/kit/Kit.h"
#include "lib/UnixTime.h"
#include "tests/app/parameter/user/Player.h"

using namespace talvek;
using namespace talvek::parts;

namespace {

// Noon of 15 March 2024.
constexpr int64_t NOW = 1710504000, DAY = 86400;

// The clock and the player are both shared objects. Both are destroyed after each test, or a moved
// clock or a birthday would reach the next one.
struct ShopRulesTest : testing::Test {
    void SetUp() override { UnixTime::getInstance()->stopAt(NOW); }
    void TearDown() override {
        UnixTime::destroyInstance();
        parameter::user::Data::destroyInstance();
    }
};

using parameter::master::Goods;

struct ShopGoodsTest : parameter::user::PlayerTest {};

}  // namespace

TEST_F(ShopRulesTest, PurchasesCountUntilTheirReset) {
    // For type 2, three of three bought give 3 again one second after the reset, but 0 one second
    // before it. Type 5 stays used up even 999 seconds after its reset. Type 1 has 0 left and is
    // buyable all the same, so the count alone does not decide. Types 7 and 8 do not follow the
    // limit value of 5: one purchase leaves 0 before the reset, and 1 is offered once it is
    // reached.
    constexpr struct {
        int limitType, limit, bought, secondsToReset, left;
        bool isBuyable;
    } CASES[] = {{2, 3, 3, -1, 3, true},  {2, 3, 3, 1, 0, false}, {5, 1, 1, -999, 0, false}, {1, 0, 9, 9, 0, true},
                 {8, 5, 1, 60, 0, false}, {7, 5, 1, 0, 1, true},  {9, 5, 0, 0, 0, false}};
    for (const auto& each : CASES) {
        api::ShopInfoResponse entry;
        entry.goods = std::make_unique<parameter::master::Goods>();
        entry.goods->purchaseLimitType = each.limitType;
        entry.goods->purchaseLimitValue = each.limit;
        entry.purchase.reset(new api::ShopInfoResponse::Purchase{1, each.bought, NOW + each.secondsToReset});
        EXPECT_EQ(getBuyableCount(entry), each.left) << each.limitType;
        EXPECT_EQ(isBuyable(entry), each.isBuyable) << each.limitType;
    }
}

TEST_F(ShopRulesTest, AnAgeBeginsWithTheMonthAfterTheBirthday) {
    constexpr int64_t MARCH_2009 = 1235865600;
    player().birthday = MARCH_2009;
    player().monthlyTotalPurchaseAmount = 6000;
    // Born on 1 March 2009, the player is 15 by the calendar in March 2024 but counts as 14 until
    // April. The limit is 5400, and 6000 already paid gives -600, which is not raised to zero.
    EXPECT_EQ(getFixedAge(), 14);
    EXPECT_EQ(getPayablePrice(), -600);
    // 385 days later it is April 2025, so the player counts as 16 and the higher limit of 10800
    // holds.
    UnixTime::getInstance()->stopAt(NOW + 385 * DAY);
    EXPECT_EQ(getPayableMaxPrice(), 10800);
    UnixTime::getInstance()->stopAt(NOW + 6 * 365 * DAY);
    // Here 0 stands for no limit, not for nothing left. The player now counts as 20.
    EXPECT_EQ(getPayablePrice(), 0);
}

TEST_F(ShopRulesTest, OnlyWhatIsLeftOfTheLimitIsPayable) {
    constexpr int64_t BORN_2014 = 1388534400, BORN_2007 = 1167609600, BORN_1990 = 631152000;
    constexpr struct {
        int64_t birthday;
        int paid, payable;
    } CASES[] = {{BORN_2014, 0, 5400}, {BORN_2014, 5000, 400}, {BORN_2007, 5000, 5800}, {BORN_1990, 99999, 99999}, {0, 0, 99999}};
    for (const auto& each : CASES) {
        player().birthday = each.birthday;
        player().monthlyTotalPurchaseAmount = each.paid;
        EXPECT_TRUE(isPayable(each.payable)) << each.birthday;
        // One more than the rest is refused, as with 5400 - 5000 = 400 or 10800 - 5000 = 5800.
        // Only a maximum of 0, which means no limit, lets it through. A birthday of 0 is unlimited
        // as well.
        EXPECT_EQ(isPayable(each.payable + 1), getPayableMaxPrice() == 0) << each.birthday;
    }
}

TEST_F(ShopRulesTest, TheSetsReminderEndsWithItsLastDay) {
    ASSERT_TRUE(Jni::startVm());
    ASSERT_TRUE(Jni::script("reset"));
    for (const int count : {1, 0}) {
        // The log is emptied for each count, so the calls counted below belong to one round only.
        kit::clearLog();
        addSpecialSetSchedule("오늘 분의 세트를 받지 않았습니다", 20, count);
        // Only the count with which it was scheduled cancels a notice: three at the purchase, then fewer each day.
        for (const char* const scheduled : {"cancelSchedule|1|3", "cancelSchedule|1|2", "cancelSchedule|1|1"})
            EXPECT_EQ(kit::asked(scheduled), 1);
        // With a count of 0 the old notices are still cancelled, but no new one is added.
        EXPECT_EQ(kit::asked("addSchedule"), count);
    }
}

TEST_F(ShopRulesTest, GachasThatEndLaterComeFirstAndBrokenOnesAreLeftOut) {
    const auto gacha = [](int id, int end) {
        return VariantMap{
            {"rgi", id}, {"ed", end}, {"gt", 1}, {"ii", 1}, {"di", 1}, {"rl", VariantVector()}, {"bl", VariantVector()}};
    };
    // An end of 0 ranks before every date. The two that end at 700 are sorted by id, although 4 is
    // offered before 2. The entry with nothing but an id is dropped.
    const VariantVector offered{gacha(1, 100), gacha(4, 700), VariantMap{{"rgi", 9}}, gacha(2, 700), gacha(3, 0)};
    std::vector<int> ids;
    for (const auto& each : parameter::master::RareGacha::readList(VariantMap{{"rgl", offered}}))
        ids.push_back(each->rareGachaId);
    EXPECT_EQ(ids, (std::vector<int>{3, 2, 4, 1}));
}

TEST_F(ShopGoodsTest, ATabOffersTheNextLevelOfASkillAndNothingThatIsOver) {
    using parameter::master::ShopType;
    build(R"({"mTrainerSkill": [
        {"trainerSkillId": 11, "level": 1, "trainerSkillKey": 1}, {"trainerSkillId": 12, "level": 2, "trainerSkillKey": 1},
        {"trainerSkillId": 13, "level": 3, "trainerSkillKey": 1}, {"trainerSkillId": 21, "level": 1, "trainerSkillKey": 2},
        {"trainerSkillId": 22, "level": 2, "trainerSkillKey": 2}]})");
    player().addTrainerSkill(11);
    std::list<std::unique_ptr<api::ShopInfoResponse>> entries;
    const auto offer = [&entries](int id, ShopType type, int skillId = 0) {
        // The goods live on the heap and are owned by their entry, so the returned pointer stays
        // valid while the list grows. It is used only to fill in fields before the entries are
        // handed over.
        auto& goods = *(entries.emplace_back(std::make_unique<api::ShopInfoResponse>())->goods = std::make_unique<Goods>());
        goods.goodsId = id;
        goods.shopType = type;
        goods.trainerSkillId = skillId;
        return &goods;
    };
    for (const int skillId : {11, 12, 13, 21, 22}) offer(skillId, ShopType::TRAINER_SKILL, skillId);
    offer(1, ShopType::COIN)->displayId = 2;
    offer(2, ShopType::COIN)->displayId = 1;
    offer(3, ShopType::COIN)->remainingTermEnd = NOW - 1;
    offer(4, ShopType::ENERGY)->remainingTermEnd = NOW - 1;
    std::vector<std::vector<int>> shown;
    // The entries are moved into the tabs, so the list must not be read after this.
    for (const ShopTab& tab : splitIntoTabs(std::move(entries))) {
        shown.emplace_back();
        for (const auto& entry : tab.entries) shown.back().push_back(entry->goods->goodsId);
    }
    // Level 1 of the first skill is owned, so 12 is next and 13 is too far. Of the second skill
    // none is owned, so only 21 is offered. The coin goods follow their displayId, which puts 2
    // before 1. The energy goods ended a second ago, and a tab with nothing left is not shown at
    // all.
    EXPECT_EQ(shown, (std::vector<std::vector<int>>{{2, 1}, {21, 12}}));
}

TEST_F(ShopGoodsTest, APurchaseThatDoesNotFitIsNoticed) {
    using parameter::master::GiftType;
    build(R"({"mItem": [{"itemId": 1, "maxCount": 99}],
              "mReward": [{"rewardGroupId": 1, "giftType": 1, "giftId": 1, "count": 10}, {"rewardGroupId": 2, "giftType": 2}]})");
    player().state.firstEnergy = 9;
    player().state.firstEnergyMaxRecoveryDatetime = TablesTest::NOW + 60;
    player().state.maxFirstEnergy = 10;
    // 89 + 10 = 99 just fits the maximum. One more item makes it 100, and the reward is reported.
    player().addItem(1, 89);
    Goods items, energy;
    items.rewardGroupId = 1;
    energy.rewardGroupId = 2;
    EXPECT_FALSE(findOverflowingReward(items));
    EXPECT_FALSE(findOverflowingReward(energy));
    player().addItem(1, 1);
    // At 9 of 10 the purchase passes. Only energy that is already full is reported.
    player().state.firstEnergy = 10;
    EXPECT_EQ(findOverflowingReward(items), GiftType::ITEM);
    EXPECT_EQ(findOverflowingReward(energy), GiftType::FIRST_ENERGY);
}
