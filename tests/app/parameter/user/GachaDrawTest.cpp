#include "app/parameter/user/GachaDraw.h"

#include "tests/app/parameter/user/Player.h"

namespace talvek::parameter::user {

class GachaDrawTest : public PlayerTest {};

TEST_F(GachaDrawTest, ThePriceIsBookedAtOnceAndEachResultOnceWhenItIsRevealed) {
    build(R"({"mItem": [{"itemId": 5, "maxCount": 99}, {"itemId": 6, "maxCount": 99}], "mCharacter": [{"characterId": 12}]})");
    player().addItem(5, 30);
    const VariantMap answer = map(R"({"um": {"fg": 70}, "bl": [{}], "rl": [
        {"gt": 11, "ci": 12}, {"gt": 11, "ci": 404}, {"gt": 1, "gi": 6, "ci": 12}, {"gt": 1, "gi": 6, "ci": 12}]})");
    GachaDraw draw = GachaDraw::fromAnswer(answer, 5, 10);
    EXPECT_EQ(player().getItemCount(5), 20);
    EXPECT_EQ(player().freeGem, 70);
    EXPECT_EQ(draw.giftCount(), 1);
    EXPECT_EQ(draw.results().size(), 3u) << "without the character that nobody knows";
    EXPECT_FALSE(player().findProduceCharacter(12));

    draw.creditCurrent();
    ASSERT_TRUE(player().findProduceCharacter(12));
    player().findProduceCharacter(12)->awakenCount = 9;
    draw.creditRest();
    draw.creditRest();
    EXPECT_FALSE(draw.current());
    EXPECT_EQ(player().getItemCount(6), 2);
    GachaDraw::capAwakenCounts(draw.results());
    EXPECT_EQ(player().findProduceCharacter(12)->awakenCount, ProduceCharacter::MAX_AWAKEN_COUNT);
}

}  // namespace talvek::parameter::user
