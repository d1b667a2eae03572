/*
 * Shows one reward at a time with tellReward and checks what the player reads, what the buttons do
 * and when the callback runs. The fixture counts callbacks in seen, which tells a popup that is
 * still waiting from one that is done. The rune tests go on through a sale answered by the test
 * server, once granted and once refused. The last test needs no server: it compares the words for
 * each kind of reward and each way of getting it.
 */
#include "app/parts/reward/TellReward.h"

#include <algorithm>

#include "app/api/rune/ApiRune.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/rune/PopupSellRune.h"
#include "engine/text/Label.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/ScreenTest.h"

namespace talvek::parts {

namespace {

using parameter::master::GiftType;
using parameter::master::Item;
using parameter::user::Reward;
using DropType = BattleResultGetItem::DropType;

constexpr int SERIN = 100101, RUNE = 101;

class TellRewardTest : public ScreenTest {
protected:
    // The callback adds to seen, which starts at 0 for each test but is not cleared between calls,
    // so a test that tells several rewards resets it itself.
    void tell(const Reward& reward, DropType drop = DropType::Drop) {
        tellReward(reward, drop, [this] { ++seen; });
        settle();
    }
    // One that is worth more than a plain one of its kind.
    static std::shared_ptr<parameter::user::Rune> winRune() {
        const auto rune = player().runes[0];
        // An enhancement need not give a sub option, so this tries up to 50 times and stops at the
        // first one. If none came, the price check in the sale test would fail, since the rune
        // would be worth no more than its kind.
        for (int tries = 0; tries < 50 && rune->getSubOptionCount() == 0; ++tries) {
            api::Rune::create()->enhanceAndBook(rune->userRuneId, nullptr);
            EXPECT_TRUE(finish());
        }
        return rune;
    }
    // Ends when the server has answered and the screen has settled. The popup that follows, with
    // the result or with the reward again, is left for the test to answer.
    void sell() {
        answer(ButtonType::Left);
        // A rare one is asked about.
        if (find<PopupSellRune>()) answer(ButtonType::Right);
        ASSERT_TRUE(finish());
        settle();
    }

    int seen = 0;
};

}  // namespace

TEST_F(TellRewardTest, AWonRuneIsSoldForThePriceOnItsButton) {
    server.order("set coin 1000000");
    const auto rune = winRune();
    const int64_t before = player().coin;
    tell({0, GiftType::RUNE, 1, 0, {rune}});
    auto* const price = dynamic_cast<Label*>(find("_priceLabel"));
    ASSERT_TRUE(price);
    std::string digits = price->getString();
    // std::stoi stops at the first character that is no digit, so "1,234" would be read as 1 if
    // the commas stayed.
    digits.erase(std::remove(digits.begin(), digits.end(), ','), digits.end());
    EXPECT_GT(std::stoi(digits), rune->master->salePrice);

    sell();
    EXPECT_TRUE(reads("판매했습니다"));
    EXPECT_EQ(player().coin - before, std::stoi(digits));
    EXPECT_FALSE(player().findRuneById(rune->userRuneId));
    // The message about the sale is still open here. The callback waits until that is closed too.
    EXPECT_EQ(seen, 0);
    answer(ButtonType::Center);
    EXPECT_EQ(seen, 1);
}

TEST_F(TellRewardTest, ARuneThatCouldNotBeSoldCanBeKept) {
    const auto rune = player().runes[0];
    tell({0, GiftType::RUNE, 1, 0, {rune}});
    server.order("refused");
    sell();
    ASSERT_EQ(notices.size(), 1u);
    notices.clear();
    // A refused sale leads back to the reward, so the callback has not run. The right button then
    // keeps the rune and ends the telling.
    EXPECT_EQ(seen, 0);
    answer(ButtonType::Right);
    EXPECT_EQ(seen, 1);
    EXPECT_TRUE(player().findRuneById(rune->userRuneId));
}

TEST_F(TellRewardTest, EachKindOfRewardIsNamed) {
    const struct {
        Reward reward;
        std::string words;
    } cases[] = {
        {{Item::STRENGTH_BALL_ID, GiftType::ITEM, 3, 0, {}}, "강화옥 x3"},
        {{0, GiftType::COIN, 500, 0, {}}, "제니 x500"},
        {{0, GiftType::FREE_GEM, 5, 0, {}}, "무지개석 x5"},
        {{SERIN, GiftType::CHARACTER, 1, SERIN, {}}, "새벽의 세린"},
        {{RUNE, GiftType::RUNE, 1, 0, {}}, "맹공의 곡옥"},
    };
    // The rune case has an empty list of runes, so its name has to come from the reward's id
    // alone.
    for (const auto& [reward, words] : cases) {
        seen = 0;
        tell(reward);
        EXPECT_TRUE(reads(words)) << words;
        answer(ButtonType::Center);
        EXPECT_EQ(seen, 1) << words;
    }
    // Only a challenge's goes to the gift box.
    for (const GiftType type : {GiftType::COIN, GiftType::FIRST_ENERGY, GiftType::FREE_GEM}) {
        // Nine combinations: the line about the gift box and the count of what is owned exclude
        // each other, whatever the type.
        for (const DropType drop : {DropType::Drop, DropType::FirstClear, DropType::Challenge}) {
            tell({0, type, 5, 0, {}}, drop);
            EXPECT_EQ(reads("선물 박스로 보냈습니다."), drop == DropType::Challenge) << int(type);
            EXPECT_EQ(reads("보유수"), drop != DropType::Challenge) << int(type);
            answer(ButtonType::Center);
        }
    }
    seen = 0;
    // No reward has type 99, so an assertion is raised, and this object has to be alive when that
    // happens. The callback must run without any answer.
    const ExpectedAssertion expected;
    tell({0, GiftType(99), 1, 0, {}});
    EXPECT_EQ(seen, 1) << "what can't be shown holds nothing up";
}

}  // namespace talvek::parts
