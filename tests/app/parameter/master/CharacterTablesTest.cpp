/*
 * Checks how characters are joined with the rows that refer to them, and what is worked out from
 * those: leader skill, group, levels, stories and bonuses. A test that needs rows hands its own
 * small world to build and asks the rules it returns. Some of these worlds hold rows that lead
 * nowhere, such as a skill id without a skill, and these must be passed over.
 */
#include "tests/app/parameter/master/Tables.h"

namespace talvek::parameter::master {

using std::vector;

class CharacterTablesTest : public TablesTest {};

TEST_F(CharacterTablesTest, ACharacterHoldsWhatBelongsToIt) {
    const Data& data = build(R"({
        "mElement": [{"elementType": 2}], "mStyle": [{"styleType": 3, "name": "kick"}],
        "mSkill": [{"skillId": 5, "skillType": 2}, {"skillId": 6, "skillType": 1}],
        "mDefaultSkill": [{"characterId": 100203, "skillId": 99}, {"characterId": 100203, "skillId": 5},
                          {"characterId": 100203, "skillId": 6}],
        "mCharacterStatus": [{"characterId": 100203, "battleStatusType": 1, "maxValue": 9},
                             {"characterId": 100203, "battleStatusType": 2, "maxValue": 8}],
        "mCharacterGroup": [{"characterGroupId": 1002, "comicIds": "7,8"},
                            {"characterGroupId": 1003, "comicIds": "8,9", "comicThumbnailImagePath": "comic.png"}],
        "mCharacter": [{"characterId": 100203, "characterGroupId": 1002, "elementType": 2, "styleType": 3, "itemId": 4},
                       {"characterId": 100204, "characterGroupId": 1002, "itemId": 4},
                       {"characterId": 100301, "characterGroupId": 9}]})");
    const Character* const character = data.findCharacterById(100203);
    EXPECT_EQ(character->characterGroup->characterGroupId, 1002);
    EXPECT_EQ(character->element, data.findElementByType(Element::Type::BLUE));
    EXPECT_EQ(character->style->name, "kick");
    // The row of type 2 comes before that of type 1, so the statuses are not in the order of the
    // table.
    EXPECT_EQ(column(character->statuses, &CharacterStatus::maxValue), vector<int32_t>({8, 9}));
    // Skill 6 is chosen by its skillType 1, though its row is the last: 99 doesn't exist and 5 is
    // of type 2.
    EXPECT_EQ(character->findLeaderSkill(), data.findSkill(6));
    EXPECT_EQ(data.findCharacterById(100204)->findLeaderSkill(), nullptr);
    // Character 100204 has item 4 too; the first in the table is found.
    EXPECT_EQ(data.findCharacterByItemId(4), character);
    EXPECT_EQ(data.getCharacterListAtCharacterGroupId(1002).size(), 2u);
    // A group without a thumbnail has no comics.
    EXPECT_EQ(data.findCharacterGroupByComicId(7), nullptr);
    // The list of group 1002 has comic 8 as well but doesn't count, so the later group is the
    // answer.
    EXPECT_EQ(data.findCharacterGroupByComicId(8)->characterGroupId, 1003);
}

TEST_F(CharacterTablesTest, RaritiesAndLevels) {
    // The index is the rarity. From 1 to 6 the level rises by five from 15 to 40; 0 and 7 lie just
    // outside and give 0.
    constexpr int32_t MAX_LEVELS[] = {0, 15, 20, 25, 30, 35, 40, 0};
    for (int32_t rarity = 0; rarity < 8; ++rarity) EXPECT_EQ(Character::getMaxLevel(rarity), MAX_LEVELS[rarity]);
    // The result is the highest rarity whose maximum level has been reached, and at least 1: 39 is
    // past the 35 of rarity 5 but short of the 40 of rarity 6.
    for (const auto& [level, rarity] : vector<std::pair<int32_t, int32_t>>{{1, 1}, {19, 1}, {20, 2}, {39, 5}, {40, 6}, {99, 6}})
        EXPECT_EQ(Character::needRarity(level), rarity) << level;
}

TEST_F(CharacterTablesTest, AnAmCharactersStoriesStartEarly) {
    const Data& data = build(R"({
        "mProduceScript": [{"scriptId": 1, "partType": 1}, {"scriptId": 2, "partType": 2},
                           {"scriptId": 3, "partType": 1, "combinationCharacterGroupIds": "1001"}],
        "mProduceCharacterScript": [
            {"characterId": 1, "scriptId": 1}, {"characterId": 1, "scriptId": 2}, {"characterId": 1, "scriptId": 3},
            {"characterId": 1, "scriptId": 1, "eventId": 5}, {"characterId": 1, "scriptId": 1, "mainCharacterFlag": 1},
            {"characterId": 2, "scriptId": 1}, {"characterId": 2, "scriptId": 9}],
        "mCharacter": [{"characterId": 1}, {"characterId": 2}, {"characterId": 3}]})");
    // Character 2 has one plain story of part 1 and counts. Character 1 has the same story, but
    // also one of part 2, and its rows with a combination, an event or the main flag don't
    // outweigh that.
    EXPECT_FALSE(data.findCharacterById(1)->isAM());
    EXPECT_TRUE(data.findCharacterById(2)->isAM());
    // Asking must not change the answer.
    EXPECT_TRUE(data.findCharacterById(2)->isAM());
    EXPECT_FALSE(data.findCharacterById(3)->isAM());
}

TEST_F(CharacterTablesTest, OfEachKindOfBonusTheHighestInRangeIsGained) {
    const Data& data = build(R"({
        "mCharacterBonus": [{"characterBonusId": 1, "characterBonusLogicType": 2},
                            {"characterBonusId": 2, "characterBonusLogicType": 2},
                            {"characterBonusId": 3, "characterBonusLogicType": 5}],
        "mCharacterBonusCondition": [
            {"characterId": 1, "level": 10, "characterBonusId": 1}, {"characterId": 1, "level": 20, "characterBonusId": 2},
            {"characterId": 1, "level": 20, "characterBonusId": 3}, {"characterId": 1, "level": 20, "characterBonusId": 99}],
        "mCharacter": [{"characterId": 1}]})");
    const auto gained = [&](int from, int to) {
        return column(data.findCharacterById(1)->getActiveCharacterBonusListByLevelRange(from, to),
                      &CharacterBonus::characterBonusId);
    };
    // The upper end belongs to the range, so a bonus of level 10 is gained from 1 to 10.
    EXPECT_EQ(gained(1, 10), vector<int32_t>({1}));
    EXPECT_EQ(gained(11, 20), vector<int32_t>({3, 2}));
    // Bonuses 1 and 2 share logic type 2, so of levels 10 and 20 only the latter's is left, while
    // 3 has a type of its own and stays. They come with the last row first, and 99 names no bonus.
    EXPECT_EQ(gained(1, 20), vector<int32_t>({3, 2}));
    EXPECT_EQ(gained(21, 30), vector<int32_t>());
}

TEST_F(CharacterTablesTest, BonusesShowRatesWithASign) {
    const auto shown = [](int32_t logicType, int32_t effectType, float value) {
        CharacterBonus bonus;
        bonus.characterBonusLogicType = logicType;
        bonus.effectType = effectType;
        bonus.effectValue = value;
        return bonus.getEffectValueText();
    };
    // The sign depends on both types: logic type 3 has it with effect type 6 but not with 4, and
    // logic types 5 and 21 go without it even for 6. A whole value shows no decimals.
    EXPECT_EQ(shown(2, 0, 12.5f), "12.5%");
    EXPECT_EQ(shown(3, 4, 150), "150");
    EXPECT_EQ(shown(3, 6, 10), "10%");
    EXPECT_EQ(shown(5, 6, 10), "10");
    EXPECT_EQ(shown(21, 6, 10), "10");
}

}  // namespace talvek::parameter::master
