#include "app/parameter/user/GiftManager.h"

#include "tests/app/parameter/user/Player.h"

namespace talvek::parameter::user {

class GiftManagerTest : public PlayerTest {
protected:
    static GiftManager& box() { return *GiftManager::getInstance(); }
    static void add(int64_t id, int64_t limit = NOW + 100) {
        auto gift = std::make_shared<Gift>();
        gift->userGiftId = id;
        gift->limitDatetime = limit;
        box().addGift(gift);
    }
};

TEST_F(GiftManagerTest, MarksWhatThePlayerHasNotSeen) {
    add(1);
    add(2);
    EXPECT_TRUE(box().getGift(1)->newFlag);
    add(1);
    EXPECT_FALSE(box().getGift(1)->newFlag);
    EXPECT_EQ(box().giftCount, 2);
    box().readAll();
    EXPECT_FALSE(box().getGift(2)->newFlag);

    GiftManager::destroyInstance();
    add(2);
    add(3);
    EXPECT_FALSE(box().getGift(2)->newFlag);
    EXPECT_TRUE(box().getGift(3)->newFlag);
}

TEST_F(GiftManagerTest, LosesWhatWasReceivedOrIsOver) {
    add(1);
    add(2, NOW);
    add(3, NOW + 1);
    box().openGift(1);
    EXPECT_EQ(box().getGiftList().size(), 1u);
    EXPECT_EQ(box().getGiftList()[0]->userGiftId, 3);

    box().setTimer(30);
    EXPECT_EQ(box().getElapsedSeconds(), 30);
    box().reset();
    EXPECT_EQ(box().getElapsedSeconds(), 0);
    EXPECT_TRUE(box().gifts.empty());
    EXPECT_EQ(box().giftCount, 1);
}

}  // namespace talvek::parameter::user
