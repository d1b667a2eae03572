#include "app/parts/gift/PopupGift.h"

#include "app/parameter/Stores.h"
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
using parameter::user::Gift;
using parameter::user::GiftManager;

constexpr int EVOLUTION_ITEM = 1060002, GEM = 1040001, COIN_BOOSTER = 1080001;

std::shared_ptr<Gift> gift(int64_t id, GiftType type, int64_t secondsLeft, bool isNew = false) {
    auto gift = std::make_shared<Gift>();
    gift->userGiftId = id;
    gift->reward.giftType = type;
    gift->reward.giftId = type == GiftType::ITEM ? EVOLUTION_ITEM : type == GiftType::FREE_GEM ? GEM : 0;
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
    // Opens a box with this one gift and presses its button.
    PopupGift* receive(GiftType type, int giftId = 0) {
        const auto present = gift(1, type, 1000);
        present->reward.giftId = giftId;
        stage.show(Scene::create());
        fillBox({present});
        auto* const popup = PopupGift::create();
        popup->open();
        press("_btnReceive");
        return popup;
    }
    static size_t giftsLeft() { return GiftManager::getInstance()->gifts.size(); }
};

}  // namespace

TEST_F(PopupGiftTest, NewOnesFirstThenWhatEndsSoonest) {
    PopupGift::GiftList gifts = {gift(5, GiftType::COIN, 60), gift(4, GiftType::ITEM, 60), gift(3, GiftType::ITEM, 60),
                                 gift(2, GiftType::ITEM, 10), gift(1, GiftType::COIN, 9999, true)};
    PopupGift::sort(gifts);
    std::vector<int64_t> ids;
    for (const auto& entry : gifts) ids.push_back(entry->userGiftId);
    EXPECT_EQ(ids, (std::vector<int64_t>{1, 2, 3, 4, 5}));
}

TEST_F(PopupGiftTest, ManyAtOnceAreThoseThatNeedNoDecision) {
    std::vector<std::shared_ptr<Gift>> gifts = {gift(101, GiftType::RUNE, 50), gift(102, GiftType::FIRST_ENERGY, 50),
                                                gift(103, GiftType::USED_ITEM, 50)};
    gifts.back()->reward.giftId = COIN_BOOSTER;
    for (int id = 1; id <= 45; ++id) gifts.push_back(gift(id, GiftType::COIN, 1000 + id));
    fillBox(gifts);
    auto* const popup = PopupGift::create();
    popup->open();
    press("allReceiveBtn");
    answer(ButtonType::Right);
    EXPECT_TRUE(finish());
    ASSERT_EQ(sent.size(), 1u);
    const VariantVector& ids = sent[0].at("userGiftIds").asVector();
    ASSERT_EQ(ids.size(), 30u);
    EXPECT_EQ(ids.front().asInt(), 1);
    EXPECT_EQ(ids.back().asInt(), 30);
    EXPECT_EQ(player().coin, 30);
    EXPECT_EQ(GiftManager::getInstance()->gifts.size(), 18u);
}

TEST_F(PopupGiftTest, ManyAtOnceKeepToAnItemsLimitToo) {
    const int limit = sampleRules().findItemById(EVOLUTION_ITEM)->maxCount;
    player().addItem(EVOLUTION_ITEM, limit - 2);
    fillBox({gift(1, GiftType::ITEM, 50), gift(2, GiftType::ITEM, 60), gift(3, GiftType::ITEM, 70), gift(4, GiftType::COIN, 80)});
    PopupGift::create()->open();
    press("allReceiveBtn");
    answer(ButtonType::Right);
    EXPECT_TRUE(finish());
    EXPECT_EQ(player().getItemCount(EVOLUTION_ITEM), limit);
    EXPECT_EQ(player().coin, 1);
    EXPECT_EQ(giftsLeft(), 1u);
    answer(ButtonType::Center);
    EXPECT_FALSE(dynamic_cast<Control*>(find("allReceiveBtn"))->isEnabled());
}

TEST_F(PopupGiftTest, AnItemIsReceivedUpToItsLimit) {
    const int limit = sampleRules().findItemById(EVOLUTION_ITEM)->maxCount;
    player().addItem(EVOLUTION_ITEM, limit - 1);
    receive(GiftType::ITEM, EVOLUTION_ITEM);
    EXPECT_TRUE(finish());
    EXPECT_EQ(player().getItemCount(EVOLUTION_ITEM), limit);
    EXPECT_EQ(giftsLeft(), 0u);
    EXPECT_TRUE(find("_emptyLabel"));

    receive(GiftType::ITEM, EVOLUTION_ITEM);
    EXPECT_TRUE(finish());
    EXPECT_TRUE(reads("보유 한계에 달했습니다."));
    EXPECT_EQ(sent.size(), 1u);
}

TEST_F(PopupGiftTest, ABoosterStartsWhenTheServerHasAgreed) {
    const auto running = [] { return player().findBooster(parameter::master::BoosterType::COIN); };
    receive(GiftType::USED_ITEM, COIN_BOOSTER);
    willAnswer(R"({"httpStatus": 500})");
    answer(ButtonType::Right);
    EXPECT_TRUE(finish());
    EXPECT_FALSE(running());
    EXPECT_EQ(giftsLeft(), 1u);
    notices.clear();
    settle();
    EXPECT_FALSE(find("_btnReceive")) << "the list may be wrong, and closes with the error";

    // Also when the box has gone by then.
    receive(GiftType::USED_ITEM, COIN_BOOSTER);
    EXPECT_FALSE(reads("덮어 쓰겠습니까?"));
    trigger(topPopup()->getButton(ButtonType::Right));
    stage.scene()->removeAllChildren();
    EXPECT_TRUE(finish());
    EXPECT_TRUE(running());

    const int64_t now = UnixTime::getInstance()->getUnixTime();
    UnixTime::getInstance()->initWithUnixTime(now - 60);
    receive(GiftType::USED_ITEM, COIN_BOOSTER);
    EXPECT_TRUE(reads("효과 시간이 감소하기에"));
    UnixTime::getInstance()->initWithUnixTime(now + 60);
    receive(GiftType::USED_ITEM, COIN_BOOSTER);
    EXPECT_TRUE(reads("덮어 쓰겠습니까?"));
}

TEST_F(PopupGiftTest, ARuneNeedsRoom) {
    const int limit = configInt(parameter::master::Config::Type::MAX_RUNES);
    for (int i = 0; i < limit; ++i) player().runes.push_back(std::make_unique<parameter::user::Rune>());
    receive(GiftType::RUNE, 305);
    EXPECT_TRUE(finish());
    EXPECT_TRUE(reads("줄여 주세요"));
    EXPECT_TRUE(sent.empty());
}

}  // namespace talvek::parts
