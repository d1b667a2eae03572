/*
 * Checks what the rules tell about items, rewards and goods, and how banners, comics and missions
 * are picked and ordered. A reward is little more than a type, an id and a count, and its name,
 * picture and rarity are looked up in the table that the type points to. The tests of the first
 * fixture share one world, built anew before each of them, while those of the second build their
 * own. Dates in the rows are written out around 1600000000, the present second.
 */
#include <optional>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Goods.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/parameter/master/Tables.h"

namespace talvek::parameter::master {

using std::vector;

class MasterItems : public TablesTest {
protected:
    void SetUp() override {
        // The override hides the base's SetUp, which therefore has to be called, and before the
        // tables are built.
        TablesTest::SetUp();
        build(R"({
            "mItem": [{"itemId": 1010001, "name": "energy", "imagePath": "energy.png", "rarityType": 2},
                      {"itemId": 1040001, "name": "gem", "imagePath": "gem.png"},
                      {"itemId": 5, "name": "potion", "rarityType": 3, "purposeType": 8, "imagePath": "potion.png"},
                      {"itemId": 6, "purposeType": 17}, {"itemId": 7, "purposeType": 17}],
            "mReward": [{"rewardGroupId": 1, "giftType": 1, "giftId": 5, "count": 2},
                        {"rewardGroupId": 1, "giftType": 8, "giftId": 1040001, "count": 10},
                        {"rewardGroupId": 1, "giftType": 10, "giftId": 1040001, "count": 5},
                        {"rewardGroupId": 2, "giftType": 1, "giftId": 5, "count": 1},
                        {"rewardGroupId": 2, "giftType": 11, "giftId": 3, "count": 1}],
            "mCharacter": [{"characterId": 3, "name": "Ann", "btnImagePath": "ann.png", "rarityType": 3}],
            "mRune": [{"runeId": 9, "name": "rune", "runeType": 4}], "mRuneImagePath": [{"runeType": 4}],
            "mStoryMission": [{"storyMissionGroupId": 1, "storyMissionId": 1, "rewardGroupId": 2},
                              {"storyMissionGroupId": 1, "storyMissionId": 2, "rewardGroupId": 3}],
            "mCharacterAwaken": [{"itemId": 6, "awakenLimitCharacterId": 3}]})");
    }
};

TEST_F(MasterItems, NamePictureAndRarityOfAReward) {
    struct Case {
        GiftType type;
        int32_t id, count;
        const char *name, *image;
        int32_t rarity;
    };
    // A count above 1 follows the name on a new line; 0 and 1 are not shown. Character 4 doesn't
    // exist, so even its count of 2 is left out and no picture is found. A rune's picture is made
    // from its runeType, 4 giving 240004, and a rarity of -1 means that there is none.
    const Case cases[] = {
        {GiftType::ITEM, 5, 3, "potion\nx3", "potion.png", 3},
        {GiftType::ITEM, 5, 0, "potion", "potion.png", 3},
        // A currency's id doesn't matter.
        {GiftType::FIRST_ENERGY, 5, 20, "energy\nx20", "energy.png", 2},
        {GiftType::CHARACTER, 3, 1, "Ann", "ann.png", 3},
        {GiftType::CHARACTER, 4, 2, "", "", -1},
        {GiftType::RUNE, 9, 2, "rune\nx2", "2d/common/14_item/common_item_240004.png", -1},
        {GiftType::FRIEND_POINT, 0, 1, "", "", -1},
    };
    for (const Case& expected : cases) {
        // These rules have no item for it.
        std::optional<ExpectedAssertion> badInput;
        // The object is made for this case alone and goes with its round, so an assertion in
        // another case isn't expected.
        if (expected.type == GiftType::FRIEND_POINT) badInput.emplace();
        Reward reward;
        reward.giftType = expected.type;
        reward.giftId = expected.id;
        reward.count = expected.count;
        EXPECT_EQ(reward.getName(true), expected.name);
        EXPECT_EQ(reward.getImagePath(), expected.image);
        EXPECT_EQ(Reward::getRarityType(expected.type, expected.id), expected.rarity) << expected.name;
    }
}

TEST_F(MasterItems, AnAwakeningItemShowsItsCharacter) {
    // Item 6 has no picture itself and takes the btnImagePath of character 3, whom its awaken row
    // names. Item 7 has the same purposeType but no such row, so its path stays empty.
    EXPECT_EQ(rules().findItemById(6)->getImagePath(), "ann.png");
    EXPECT_EQ(rules().findItemById(7)->getImagePath(), "");
}

TEST_F(MasterItems, TheRarestRewardOfAMissionIsTheFirstShownAmongEquals) {
    // Potion and character both have rarity 3. A group lists its last row first, so the character
    // is met before the potion and wins.
    EXPECT_EQ(rules().findStoryMission(1, 1)->getHighestRarityReward()->giftType, GiftType::CHARACTER);
    // Reward group 3 has no rows to choose from.
    EXPECT_EQ(rules().findStoryMission(1, 2)->getHighestRarityReward(), nullptr);
}

TEST_F(MasterItems, GoodsCountWhatTheyGive) {
    Goods goods;
    goods.rewardGroupId = 1;
    // This is the potion's count, not the 17 that the three rows add up to.
    EXPECT_EQ(goods.getCount(), 2);
    // Gems are summed over the group: 10 of gift type 8 and 5 of type 10. Only the former are paid
    // ones.
    EXPECT_EQ(goods.getGemCount(), 15);
    EXPECT_EQ(goods.getPayedGemCount(), 10);
    EXPECT_EQ(goods.getImagePath2(), "potion.png");
    goods.rewardGroupId = 3;
    // A group without rows gives 0 and an empty path.
    EXPECT_EQ(goods.getCount(), 0);
    EXPECT_EQ(goods.getImagePath(), "");
    goods.priceType = PriceType::GACHA_TICKET;
    // The goods name no item for their price; the picture is that of item 5, the only one with
    // purposeType 8.
    EXPECT_EQ(goods.getPriceImagePath(), "potion.png");
    goods.priceType = PriceType::PAID_GEM;
    EXPECT_EQ(goods.priceTypeToString(), "gem");
}

TEST_F(MasterItems, GoodsAreSoldWithinTheirTerm) {
    struct Case {
        std::optional<int64_t> remainingTermEnd;
        int64_t endDatetime;
        bool valid;
    };
    // One end still to come is enough: a term that ended 60 seconds ago is made up for by an
    // endDatetime 60 ahead, and the other way round. With neither set the goods are sold without
    // end, but an endDatetime of 0 doesn't help a term that is over. Unlike an event, goods are no
    // longer valid in the very second of their end.
    const Case cases[] = {
        {{}, 0, true},        {{}, NOW + 60, true},       {{}, NOW, false}, {NOW + 60, 0, true}, {NOW + 60, NOW - 60, true},
        {NOW - 60, 0, false}, {NOW - 60, NOW + 60, true},
    };
    for (const Case& expected : cases) {
        Goods goods;
        goods.remainingTermEnd = expected.remainingTermEnd;
        goods.endDatetime = expected.endDatetime;
        // The loop variable refers into the array, so the difference of the addresses is the index
        // of the case.
        EXPECT_EQ(goods.isValidTerm(), expected.valid) << &expected - cases;
        EXPECT_EQ(goods.isSale(), expected.valid) << &expected - cases;
        // Without a sale type even goods within their term are not on sale.
        goods.saleType = SaleType::NONE;
        EXPECT_FALSE(goods.isSale());
        // Either end is enough for a text, also one that has passed.
        EXPECT_EQ(goods.getEndDatetimeString().empty(), !expected.remainingTermEnd && !expected.endDatetime);
    }
}

class MasterBonuses : public TablesTest {};

TEST_F(MasterBonuses, AnEventShowsTheFirstBannerOfTheTime) {
    const Data& data = build(R"({"mEventBanner": [
        {"eventId": 1, "bannerId": 1, "startDatetime": 1, "endDatetime": 1599999000},
        {"eventId": 1, "bannerId": 2, "startDatetime": 1600001000, "endDatetime": 0},
        {"eventId": 1, "bannerId": 3, "startDatetime": 1, "endDatetime": 0},
        {"eventId": 1, "bannerId": 4, "startDatetime": 1, "endDatetime": 1600001000}]})");
    // Banner 1 is over and 2 is still to come. Banner 3 runs, since an endDatetime of 0 sets no
    // end, and stands before 4, which runs too.
    EXPECT_EQ(data.findActiveEventBannerByEventId(1)->bannerId, 3);
    EXPECT_EQ(data.findActiveEventBannerByEventId(2), nullptr);
}

TEST_F(MasterBonuses, ComicsFollowWithinTheirSeries) {
    const Data& data = build(R"({
        "mComic": [{"comicId": 1, "comicType": 1, "storyNo": 1, "startDatetime": 1, "endDatetime": 1600001000},
                   {"comicId": 2, "comicType": 2, "storyNo": 2, "startDatetime": 1, "endDatetime": 2},
                   {"comicId": 3, "comicType": 1, "storyNo": 2}],
        "mCharacterGroup": [{"characterGroupId": 1, "comicThumbnailImagePath": "a.png", "comicIds": "1,2"},
                            {"characterGroupId": 2, "comicThumbnailImagePath": "a.png", "comicIds": "2,1"},
                            {"characterGroupId": 3, "comicThumbnailImagePath": "a.png", "comicIds": "9"},
                            {"characterGroupId": 4}]})");
    // The next comic has the same comicType and the following storyNo. Comic 2 has that number as
    // well but is of another type.
    EXPECT_EQ(data.findNextComic(data.findComic(1)), data.findComic(3));
    EXPECT_EQ(data.findNextComic(data.findComic(3)), nullptr);
    // The first comic of a list decides. Group 1 starts with comic 1, which is out now, while
    // group 2 starts with comic 2, whose time is over, though it has comic 1 too. Comic 9 doesn't
    // exist, and group 4 has no comics.
    EXPECT_EQ(column(data.findCharacterGroupsComicReadable(), &CharacterGroup::characterGroupId), vector<int32_t>({1}));
}

TEST_F(MasterBonuses, StepsAndOpenMissionsComeSorted) {
    const Data& data = build(R"({
        "mStepBonus": [{"stepBonusId": 1}],
        "mStepBonusReward": [{"stepBonusId": 1, "displayId": 3}, {"stepBonusId": 1, "displayId": 1},
                             {"stepBonusId": 2, "displayId": 0}, {"stepBonusId": 1, "displayId": 2}],
        "mBasicMissionGroup": [{"basicMissionGroupId": 7, "endDatetime": 1600001000},
                               {"basicMissionGroupId": 3, "endDatetime": 1600001000},
                               {"basicMissionGroupId": 4, "endDatetime": 0},
                               {"basicMissionGroupId": 5, "endDatetime": 1600001000}]})");
    // The rows stand as 3, 1, 2 and are sorted by displayId; the one of step bonus 2 stays out.
    EXPECT_EQ(column(data.findStepBonus(1)->getStepBonusRewards(), &StepBonusReward::displayId), vector<int32_t>({1, 2, 3}));
    // Here an endDatetime of 0 doesn't mean endless as it does for a banner, so group 4 is
    // missing. The others are sorted by their id.
    EXPECT_EQ(column(data.getActiveBasicMissionGroupPtrList(), &BasicMissionGroup::basicMissionGroupId),
              vector<int32_t>({3, 5, 7}));
}

}  // namespace talvek::parameter::master
