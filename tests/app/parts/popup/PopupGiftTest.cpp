/*
 * Checks the order of the gifts in the box and what a request for many of them takes along. gift()
 * makes entries whose end is counted from now, and fillBox() puts them into the shared
 * GiftManager, from which the popup takes its list. The box therefore has to be filled before the
 * popup is created.
 */
#include "app/parts/popup/PopupGift.h"

#include "app/parameter/user/Data.h"
#include "engine/widget/Control.h"
#include "lib/LocalStorage.h"
#include "lib/UnixTime.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::master::GiftType;
using parameter::user::Data;
using parameter::user::Gift;
using parameter::user::GiftManager;

constexpr int EVOLUTION_ITEM = 1060002;

std::shared_ptr<Gift> gift(int64_t id, GiftType type, int64_t secondsLeft, bool isNew = false) {
    auto gift = std::make_shared<Gift>();
    gift->userGiftId = id;
    gift->reward.giftType = type;
    // Only an item needs an id to say which one it is. The other types used here do with 0.
    gift->reward.giftId = type == GiftType::ITEM ? EVOLUTION_ITEM : 0;
    gift->reward.count = 1;
    gift->comment = "점검 보상입니다.";
    gift->limitDatetime = UnixTime::getInstance()->getUnixTime() + secondsLeft;
    gift->newFlag = isNew;
    return gift;
}

// The box needs no look at the server for a while.
void fillBox(std::vector<std::shared_ptr<Gift>> gifts) {
    GiftManager* const box = GiftManager::getInstance();
    box->reset();
    for (auto& entry : gifts) box->addGift(std::move(entry));
    box->setTimer(600);
}

const Sample sample("PopupGift", [] {
    sampleRules();
    fillBox({gift(1, GiftType::ITEM, 90000), gift(2, GiftType::COIN, 4000), gift(3, GiftType::FREE_GEM, 300),
             gift(4, GiftType::FIRST_ENERGY, 99999)});
    return PopupGift::create();
});

struct PopupGiftTest : ScriptedScreenTest {
    void SetUp() override {
        ScriptedScreenTest::SetUp();
        sampleRules();
    }
};

}  // namespace

TEST_F(PopupGiftTest, NewOnesFirstThenWhatEndsSoonest) {
    // The ids are the places expected after sorting, and the list starts in reverse. Gift 1 is new
    // and leads although it lasts longest, gift 2 ends after 10 seconds. The others all end after
    // 60: items 3 and 4 go before coin 5, and the lower id goes first.
    PopupGift::GiftList gifts = {gift(5, GiftType::COIN, 60), gift(4, GiftType::ITEM, 60), gift(3, GiftType::ITEM, 60),
                                 gift(2, GiftType::ITEM, 10), gift(1, GiftType::COIN, 9999, true)};
    PopupGift::sort(gifts);
    std::vector<int64_t> ids;
    for (const auto& entry : gifts) ids.push_back(entry->userGiftId);
    EXPECT_EQ(ids, (std::vector<int64_t>{1, 2, 3, 4, 5}));
}

TEST_F(PopupGiftTest, ManyAtOnceAreThoseThatNeedNoDecision) {
    // These three end sooner than the coins, so they would head the request if they weren't left
    // out.
    std::vector<std::shared_ptr<Gift>> gifts = {gift(101, GiftType::RUNE, 50), gift(102, GiftType::FIRST_ENERGY, 50),
                                                gift(103, GiftType::USED_ITEM, 50)};
    // Coin 1 ends after 1001 seconds, coin 45 after 1045, so sorting by the end keeps them in the
    // order of their ids.
    for (int id = 1; id <= 45; ++id) gifts.push_back(gift(id, GiftType::COIN, 1000 + id));
    fillBox(gifts);
    auto* const popup = PopupGift::create();
    popup->open();
    press("allReceiveBtn");
    answer(ButtonType::Right);
    EXPECT_TRUE(finish());
    ASSERT_EQ(sent.size(), 1u);
    const VariantVector& ids = sent[0].at("userGiftIds").asVector();
    // One request takes 30 at most, here the coins 1 to 30, each worth one coin. Of 48 gifts 18
    // remain: 15 coins and the three left out.
    ASSERT_EQ(ids.size(), 30u);
    EXPECT_EQ(ids.front().asInt(), 1);
    EXPECT_EQ(ids.back().asInt(), 30);
    EXPECT_EQ(Data::getInstance()->coin, 30);
    EXPECT_EQ(GiftManager::getInstance()->gifts.size(), 18u);
}

}  // namespace talvek::parts
