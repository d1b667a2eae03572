/*
 * Checks which bonuses a produced character has at a level or awaken count, and at which rarity it
 * gains a special skill. Both tests build small tables for character 7, create the character from
 * its id and compare what its getters return. The id is looked up in the tables, so build has to
 * run before create.
 */
#include "app/parameter/user/ProduceCharacter.h"

#include "tests/app/parameter/master/Tables.h"

namespace talvek::parameter::user {

using std::vector;

class ProduceCharacterTest : public master::TablesTest {};

TEST_F(ProduceCharacterTest, GainsBonusesAsItGrows) {
    // Bonuses 1 and 2 share a logic type and have no effectType, unlike 3, so they act as two
    // steps of one bonus. The level rows stand out of order, so a result sorted by level can't
    // come from the order of the table.
    build(R"({
        "mCharacterBonus": [{"characterBonusId": 1, "characterBonusLogicType": 2}, {"characterBonusId": 2, "characterBonusLogicType": 2},
                            {"characterBonusId": 3, "characterBonusLogicType": 2, "effectType": 1}],
        "mCharacterBonusCondition": [{"characterId": 7, "level": 20, "characterBonusId": 2},
                                     {"characterId": 7, "level": 10, "characterBonusId": 1},
                                     {"characterId": 7, "level": 5, "characterBonusId": 3}],
        "mMainCharacterBonusCondition": [{"characterId": 7, "awakenCount": 2, "characterBonusId": 2},
                                         {"characterId": 7, "awakenCount": 1, "characterBonusId": 3}],
        "mCharacter": [{"characterId": 7, "rarityType": 3}]})");
    const auto character = ProduceCharacter::create(7);
    const auto ids = [](const vector<const master::CharacterBonus*>& bonuses) {
        return column(bonuses, &master::CharacterBonus::characterBonusId);
    };
    EXPECT_EQ(character->getMaxLevel(), 25);
    // A character just created has not reached the lowest conditions, level 5 and awaken count 1.
    EXPECT_EQ(ids(character->getActiveCharacterBonusList()), vector<int32_t>());
    EXPECT_EQ(ids(character->getActiveCharacterBonusListByLevel(15)), vector<int32_t>({3, 1}));
    // At level 15 the rows for 5 and 10 give 3 and 1. At 25 the row for level 20 replaces bonus 1
    // with 2, while 3 stays.
    EXPECT_EQ(ids(character->getActiveCharacterBonusListByLevel(25)), vector<int32_t>({3, 2}));
    EXPECT_EQ(ids(character->getActiveMainCharacterBonusList(2)), vector<int32_t>({3, 2}));
    // The same two bonuses as above come in the other order, so the two getters can't be swapped
    // where the order matters.
    EXPECT_EQ(ids(character->getActiveCharacterBonusListByCount(2)), vector<int32_t>({2, 3}));
    EXPECT_EQ(ids(character->getActiveMainCharacterBonusList()), vector<int32_t>());
    // An unknown id still gives an object, and it is the master that is null.
    EXPECT_EQ(ProduceCharacter::create(8)->master, nullptr);
}

TEST_F(ProduceCharacterTest, ANewRarityMayOpenASpecialSkill) {
    build(R"({
        "mSkill": [{"skillId": 1, "skillType": 2}, {"skillId": 2, "skillType": 4}],
        "mProduceScriptConfig": [{"scriptId": 1, "attackSkill": "1,1"}, {"scriptId": 2, "supportSkill": "2,1"}],
        "mProduceScript": [{"scriptId": 1, "scriptRarityType": 2}, {"scriptId": 2, "scriptRarityType": 3}],
        "mProduceCharacterScript": [{"characterId": 7, "scriptId": 1}, {"characterId": 7, "scriptId": 2}],
        "mCharacter": [{"characterId": 7}]})");
    const auto character = ProduceCharacter::create(7);
    // The answer is tied to the rarity of script 2, which is 3: it is false again from 4 on.
    // Script 1 at rarity 2 doesn't count, as its skill is not a special one.
    for (character->rarityType = 1; character->rarityType <= 6; ++character->rarityType)
        EXPECT_EQ(character->hasGotNewSpecialSkill(), character->rarityType == 3) << character->rarityType;
}

}  // namespace talvek::parameter::user
