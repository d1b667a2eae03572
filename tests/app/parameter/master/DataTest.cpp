/*
 * Checks how master data is read from a download and how its rows are found afterwards. The first
 * test calls the column readers on a single parsed row; the others pass tables as JSON to build
 * and ask the rules. Together they cover the edges of reading: values of another kind, rows that
 * occur twice, downloads that follow each other, and entries that no table brings.
 */
#include "tests/app/parameter/master/Tables.h"

#include "tests/ExpectedAssertion.h"

namespace talvek::parameter::master {

using std::vector;

class MasterData : public TablesTest {};

TEST_F(MasterData, ReadsColumnsInTheirTypeWhateverTheyComeAs) {
    const VariantMap row = Json::valueFromStr(R"({
        "digits": "12ab", "real": -2.9, "one": "1", "word": "true", "big": 5000000000,
        "list": "3,,4", "texts": "a,b", "pair": "7,8,9", "half": "7"})")
                               .asMap();
    // Digits are read up to the first other character.
    EXPECT_EQ(rowInt(row, "digits"), 12);
    // A real is cut towards zero, so -2.9 doesn't become -3.
    EXPECT_EQ(rowInt(row, "real"), -2);
    // The value is beyond the range of 32 bits.
    EXPECT_EQ(rowInt64(row, "big"), 5000000000);
    EXPECT_TRUE(rowBool(row, "one"));
    EXPECT_FALSE(rowBool(row, "word"));
    EXPECT_EQ(rowText(row, "big"), "5000000000");
    // An empty place counts as 0, which keeps the numbers after it in their places.
    EXPECT_EQ(rowIntList(row, "list"), vector<int32_t>({3, 0, 4}));
    EXPECT_EQ(rowTextList(row, "texts"), vector<std::string>({"a", "b"}));
    EXPECT_EQ(rowTextList(row, "absent"), vector<std::string>());
    vector<std::pair<int32_t, int32_t>> pairs;
    // The calls share one vector. The first takes 7 and 8 and ignores the 9; a single number or a
    // missing column must then leave that pair as it is.
    for (const char* name : {"pair", "half", "absent"}) rowIntPairList(row, name, pairs);
    EXPECT_EQ(pairs, (vector<std::pair<int32_t, int32_t>>({{7, 8}})));
}

TEST_F(MasterData, TheFirstOfEqualItemsCountsAndTheLastOfAGroup) {
    const Data& data = build(R"({
        "mItem": [{"itemId": 1, "name": "first"}, {"itemId": 1, "name": "second"}],
        "mReward": [{"rewardGroupId": 7, "count": 1}, {"rewardGroupId": 8, "count": 2}, {"rewardGroupId": 7, "count": 3}]})");
    EXPECT_EQ(data.findItemById(1)->name, "first");
    EXPECT_EQ(data.findItemById(2), nullptr);
    // A group lists its last row first, and findReward takes the front of that list, hence 3
    // below.
    EXPECT_EQ(column(data.findRewards(7), &Reward::count), vector<int32_t>({3, 1}));
    EXPECT_EQ(data.findReward(7)->count, 3);
    EXPECT_EQ(data.findReward(9), nullptr);
}

TEST_F(MasterData, WhatIsNoTableOrNoRowStaysOut) {
    const Data& data = build(R"({
        "mItem": "maintenance", "mNovelBg": null, "mUnknown": [{"id": 1}],
        "mUserLevel": [null, {"level": 2, "totalExp": "30"}, 5, [1]]})");
    // Neither a text nor a null in place of a table may turn into a row that is found under 0.
    EXPECT_EQ(data.findItemById(0), nullptr);
    EXPECT_EQ(data.findNovelBackBackground(0), nullptr);
    EXPECT_EQ(data.findUserLevelByLevel(0), nullptr);
    // The one proper row is kept among null, 5 and [1], and its text is read as a number.
    EXPECT_EQ(data.findUserLevelByLevel(2)->totalExp, 30);
}

// A row kept from the first download would point at an element that is gone.
TEST_F(MasterData, ASecondDownloadLeavesNothingOfTheFirst) {
    const char* const world = R"({
        "mElement": [{"elementType": 1, "name": "fire"}],
        "mSkill": [{"skillId": 5, "elementType": 1}],
        "mDefaultSkill": [{"characterId": 3, "skillId": 5}, {"characterId": 99, "skillId": 5}],
        "mCharacter": [{"characterId": 3}]})";
    build(world);
    const Data& data = build(world);
    EXPECT_EQ(data.findSkill(5)->element->name, "fire");
    // After two builds there is still one skill: the row of the first must not be joined by that
    // of the second. The row for character 99, who doesn't exist, is left out.
    EXPECT_EQ(column(data.findCharacterById(3)->defaultSkills, &DefaultSkill::skillId), vector<int32_t>({5}));
    // This download has nothing but elements, and the tables it doesn't name are emptied all the
    // same.
    build(R"({"mElement": [{"elementType": 1, "name": "water"}]})");
    EXPECT_EQ(data.findSkill(5), nullptr);
    EXPECT_EQ(data.findCharacterById(3), nullptr);
    EXPECT_EQ(data.findElementByType(Element::Type::RED)->name, "water");
}

TEST_F(MasterData, BringsTheStatusesThatNoTableHas) {
    const Data& data = build("{}");
    EXPECT_EQ(data.findEffectStatusById(4)->name, "정신");
    EXPECT_EQ(data.findEffectStatusById(5), nullptr);
    EXPECT_EQ(BattleStatus::getName(BattleStatusType::SPEED), "민첩");
    EXPECT_EQ(data.findBattleStatusById(3)->getBigTextSpriteFilePath(), "2d/common/text/common_status_text_3_l.png");
    const StatusEffect* const brand = data.findStatusEffectByType(41);
    EXPECT_EQ(brand->name, "BRAND");
    EXPECT_EQ(brand->iconPath, "2d/battle/battle_status_icon_brand.png");
    EXPECT_EQ(data.findStatusEffectByType(42), nullptr);
    // NONE has no name, and asking for it is bad input. The object lasts to the end of the test,
    // so it stands after the lookups that must pass without an assertion.
    const ExpectedAssertion badInput;
    EXPECT_EQ(BattleStatus::getName(BattleStatusType::NONE), "");
}

TEST_F(MasterData, AnElementsPlaceInItsTableMakesItsAffinities) {
    const Data& data = build(R"({"mElement": [
        {"elementType": 1}, {"elementType": 2}, {"elementType": 3}, {"elementType": 4}, {"elementType": 5}, {"elementType": 6}]})");
    // Rows strike columns.
    constexpr int32_t AFFINITIES[6][6] = {{1, 0, 2, 1, 1, 1}, {2, 1, 1, 0, 1, 1}, {0, 1, 1, 2, 1, 1},
                                          {1, 2, 0, 1, 1, 1}, {1, 1, 1, 1, 1, 1}, {1, 1, 1, 1, 1, 1}};
    // Types start at 1 and the matrix at 0. The matrix mirrors itself: where one element has 2
    // against another, that one has 0 in return, as with 1 against 3, and all other pairs have 1
    // both ways.
    for (int strikes = 0; strikes < 6; ++strikes)
        for (int struck = 0; struck < 6; ++struck)
            EXPECT_EQ(data.findElementByType(Element::Type(strikes + 1))
                          ->getAffinity(*data.findElementByType(Element::Type(struck + 1))),
                      AFFINITIES[strikes][struck])
                << strikes + 1 << " strikes " << struck + 1;
}

TEST_F(MasterData, SettingsAreTextsOrNull) {
    const Data& data =
        build(R"({"mConfig": [{"configType": 105, "configValue": "5"}, {"configType": 105, "configValue": "9"}]})");
    // The first of two rows for a setting counts. The value stays a text until the caller converts
    // it.
    EXPECT_EQ(data.getConfigValue(Config::Type::MAX_SECOND_ENERGY).asInt(), 5);
    EXPECT_TRUE(data.getConfigValue(Config::Type::GIFTS_RECEIVED_AT_ONCE).isNull());
}

TEST_F(MasterData, ForbidsTextsThatContainAWord) {
    const Data& data = build(R"({"mNgWord": [{"word": "나쁜"}, {}, {"word": "Bad"}]})");
    EXPECT_TRUE(data.isNgWord("아주나쁜말"));
    EXPECT_TRUE(data.isNgWord("notBad"));
    // Case matters. The row {} brings no word either; kept as an empty one, it would be contained
    // in every text and forbid them all.
    EXPECT_FALSE(data.isNgWord("bad"));
    EXPECT_FALSE(data.isNgWord(""));
}

}  // namespace talvek::parameter::master
