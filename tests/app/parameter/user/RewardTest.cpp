/*
 * Checks what the player gains and pays: prices, item stacks, characters, battle rewards and
 * levels, and how partial answers are merged into the present state. The fixture counts the
 * POSSESSIONS_CHANGED events that come through the engine's dispatcher, so a test can check the
 * notification as well as the amounts. Single rewards go through saveReward, while a new level
 * pays the reward group named in its row.
 */
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Events.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/parameter/user/Player.h"

namespace talvek::parameter::user {

using master::GiftType;
using master::PriceType;

class RewardTest : public PlayerTest {
protected:
    void SetUp() override {
        PlayerTest::SetUp();
        // The lambda holds a pointer to this fixture, so TearDown has to remove the listener
        // before the fixture is gone.
        _listener = CustomListener::create(event::POSSESSIONS_CHANGED, [this](Event*) { ++updates; });
        Engine::getInstance()->dispatcher()->add(_listener.get());
        build(R"({
            "mItem": [{"itemId": 1, "maxCount": 99}, {"itemId": 1050001, "maxCount": 1000}],
            "mCharacter": [{"characterId": 12, "rarityType": 2}],
            "mReward": [{"rewardGroupId": 1, "giftType": 7, "giftId": 0, "count": 100},
                        {"rewardGroupId": 2, "giftType": 10, "giftId": 0, "count": 5}],
            "mUserLevel": [{"level": 1, "totalExp": 0}, {"level": 2, "totalExp": 10, "maxFollowCount": 20, "rewardGroupId": 1},
                           {"level": 3, "totalExp": 30, "maxFollowCount": 30, "rewardGroupId": 2},
                           {"level": 4, "totalExp": 60, "maxFollowCount": 40, "rewardGroupId": 0}]
        })");
    }
    void TearDown() override {
        Engine::getInstance()->dispatcher()->remove(_listener.get());
        PlayerTest::TearDown();
    }
    // The characterId stays 0 for a plain item. Set to a character, it makes the reward one for
    // that character, even with the type ITEM.
    static Reward reward(GiftType type, int id, int count, int characterId = 0) {
        Reward reward;
        reward.giftType = type;
        reward.giftId = id;
        reward.count = count;
        reward.characterId = characterId;
        return reward;
    }
    static bool save(const Reward& reward) { return player().saveReward(&reward); }

    int updates = 0;

private:
    RefPtr<CustomListener> _listener;
};

TEST_F(RewardTest, GemsArePaidFromTheFreeOnesFirst) {
    player().freeGem = 30;
    player().paidGem = 100;
    EXPECT_TRUE(player().canUsePrice(PriceType::GEM, 130));
    EXPECT_FALSE(player().canUsePrice(PriceType::GEM, 131));
    EXPECT_FALSE(player().canUsePrice(PriceType::PAID_GEM, 101));
    const ExpectedAssertion badInput;
    // MONEY is bad input for this check, and the answer is false even for an amount of 0.
    EXPECT_FALSE(player().canUsePrice(PriceType::MONEY, 0));
    // The 50 take the 30 free gems first and then 20 of the 100 paid ones. A gain, as in the next
    // call, goes to the free gems.
    player().updatePrice(PriceType::GEM, -50);
    EXPECT_EQ(player().freeGem, 0);
    EXPECT_EQ(player().paidGem, 80);
    player().updatePrice(PriceType::GEM, 20);
    EXPECT_EQ(player().freeGem, 20);
    player().setPrice(PriceType::TRAINER_POINT, 3);
    EXPECT_EQ(player().trainerPoint, 3);
    player().updatePrice(PriceType::MONEY, 10);
    // Writing the fields directly sends nothing. The three calls of updatePrice and the one of
    // setPrice make four events.
    EXPECT_EQ(updates, 4);
}

TEST_F(RewardTest, AStackHasItsLimit) {
    player().addItem(1, 95);
    // 95 and 10 would make 105, so the stack is cut to the maxCount of 99, and false tells that
    // not everything fitted.
    EXPECT_FALSE(save(reward(GiftType::ITEM, 1, 10)));
    EXPECT_EQ(player().getItemCount(1), 99);
    EXPECT_TRUE(player().subItem(1, 98));
    // The last piece takes the entry out of the list, so findItem gives null rather than a count
    // of 0, and a further subItem fails.
    EXPECT_TRUE(player().subItem(1, 1));
    EXPECT_FALSE(player().findItem(1));
    EXPECT_FALSE(player().subItem(1, 1));
    const ExpectedAssertion badInput;
    // The result is true although nothing is stored, so it can't be read as proof that the player
    // got the item.
    EXPECT_TRUE(save(reward(GiftType::ITEM, 404, 1))) << "an item that the rules don't know";
    EXPECT_TRUE(player().items.empty());
}

TEST_F(RewardTest, CharactersJoinAndAwaken) {
    player().auth.userId = 77;
    save(reward(GiftType::CHARACTER, 0, 1, 12));
    const ExpectedAssertion badInput;
    // Character 0 is bad input and must not add an entry.
    save(reward(GiftType::CHARACTER, 0, 1, 0));
    ASSERT_EQ(player().produceCharacters.size(), 1u);
    ProduceCharacter* character = player().findProduceCharacter(12);
    EXPECT_EQ(character->userId, 77);
    character->awakenCount = 9;
    // The first item raises awakenCount from 9 to 10, and the second finds it at its limit.
    for (int i = 0; i < 2; ++i) save(reward(GiftType::ITEM, 1, 1, 12));
    EXPECT_EQ(character->awakenCount, 10);
}

TEST_F(RewardTest, BattlesPayCoinsGemsAndStrengthBalls) {
    // The arguments are coins, strength balls and gems, in this order. The three changes share one
    // event.
    EXPECT_TRUE(player().saveBattleReward(10, 3, 1));
    EXPECT_EQ(player().coin, 10);
    EXPECT_EQ(player().freeGem, 1);
    EXPECT_EQ(player().getItemCount(master::Item::STRENGTH_BALL_ID), 3);
    EXPECT_EQ(updates, 1);
}

TEST_F(RewardTest, EachLevelGivesItsReward) {
    UserState& state = player().state;
    state.level = 1;
    // 35 passes the totals 10 and 30 but not 60. Both levels on the way pay, 100 coins for level 2
    // and 5 gems for level 3, and the row returned is that of the next level.
    const master::UserLevel* next = state.getExp(35);
    ASSERT_TRUE(next);
    EXPECT_EQ(next->level, 4);
    EXPECT_EQ(state.level, 3);
    EXPECT_EQ(state.maxFollowCount, 30);
    EXPECT_EQ(player().coin, 100);
    EXPECT_EQ(player().freeGem, 5);
    // 1035 is past the last row: the level stops at 4, null tells that no level follows, and the
    // total still grows.
    EXPECT_FALSE(state.getExp(1000));
    EXPECT_EQ(state.level, 4);
    EXPECT_EQ(state.totalExp, 1035);
}

TEST_F(RewardTest, AnswersMayLeaveOutWhatStays) {
    player().state.level = 5;
    player().coin = 9;
    // With true as the second argument the level stays at 5 although the answer has 6 under l,
    // while the energy is taken over.
    player().setUserState(map(R"({"l": 6, "fe": 3, "mfe": 3})"), true);
    EXPECT_EQ(player().state.level, 5);
    EXPECT_EQ(player().state.firstEnergy, 3);
    // The answer has no key for coins, and they must keep their 9 rather than fall to 0.
    player().setUserMoney(map(R"({"pg": 4})"));
    EXPECT_EQ(player().paidGem, 4);
    EXPECT_EQ(player().coin, 9);
}

TEST(UserState, NamesPlacesOfTheArena) {
    // Both functions give the same text for -1, but they differ at 0: a dash as a place, a plain 0
    // as a rate.
    EXPECT_EQ(UserState::getPvpRankString(-1), "집계 중");
    EXPECT_EQ(UserState::getPvpRankString(0), "-  위");
    EXPECT_EQ(UserState::getPvpRankString(12), "12위");
    EXPECT_EQ(UserState::getPvpRateString(-1), "집계 중");
    EXPECT_EQ(UserState::getPvpRateString(0), "0");
}

}  // namespace talvek::parameter::user
