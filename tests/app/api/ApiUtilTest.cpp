/*
 * Checks how a map from the server, with its short keys, becomes a battle character with skills,
 * runes and cards. `SetUp` builds the few master tables that the numbers in the maps refer to. The
 * first test reads one fighter whose map has gaps, and the second goes through the ways in which a
 * fighter and its runes get their owner.
 */
#include "app/api/ApiUtil.h"

#include <gtest/gtest.h>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/Data.h"

using namespace talvek;
using parameter::master::Data;

namespace {

class ApiUtilTest : public testing::Test {
protected:
    void SetUp() override {
        // Just the rows that the tests look up, so a number such as skill 404 is unknown on
        // purpose.
        Data::Tables tables;
        tables["mCharacter"] = VariantVector{VariantMap{{"characterId", 1}}};
        tables["mRuneImagePath"] = VariantVector{VariantMap{{"runeType", 1}}};
        tables["mRune"] = VariantVector{VariantMap{{"runeId", 1}, {"runeType", 1}}};
        tables["mSkill"] =
            VariantVector{VariantMap{{"skillId", 10}, {"skillType", 2}}, VariantMap{{"skillId", 11}, {"skillType", 1}}};
        tables["mDefaultSkill"] = VariantVector{VariantMap{{"characterId", 1}, {"skillId", 10}, {"skillLevel", 2}},
                                                VariantMap{{"characterId", 1}, {"skillId", 11}, {"skillLevel", 3}}};
        rulesToBuild().build(std::move(tables));
    }
};

}  // namespace

TEST_F(ApiUtilTest, ReadsAFighter) {
    // Has gaps on purpose: the bonus has a value but no "bect", and the third sub option is there
    // without a second.
    const VariantMap rune{{"ri", 1},  {"pn", 6},    {"pc", 4},    {"mbst", 1},  {"mect", 2},  {"mev", 0.12}, {"bbst", 1},
                          {"bev", 5}, {"sbst1", 2}, {"sect1", 1}, {"sev1", 30}, {"sbst3", 2}, {"sect3", 1},  {"sev3", 30}};
    const auto fighter = api::ApiUtil::convertToBattleCharacter(
        {{"ci", 1},
         {"ubci", 1LL << 40},
         {"h", 12.5},
         {"sl", VariantVector{VariantMap{{"si", 10}, {"sl", 5}, {"sst", 1}}, VariantMap{{"si", 404}}}},
         {"rl", VariantVector{rune}},
         {"bcl", VariantMap{{"pi", 1}, {"pc1", VariantValue()}, {"pc3", "4,5,6"}}}},
        api::Owner::player());
    ASSERT_TRUE(fighter->master);
    EXPECT_EQ(fighter->userBattleCharacterId, 1LL << 40);
    EXPECT_EQ(fighter->hp, 12.5f);
    // Skill 404 is in no table and drops out. Skill 11 is not in the map but comes from the
    // default skills, with their level 3.
    ASSERT_EQ(fighter->skills.size(), 2u);
    EXPECT_EQ(fighter->skills[0].skillLevel, 3) << "the leader skill comes first";
    EXPECT_EQ(fighter->skills[1].skillSlotType, 1);
    // The null in "pc1" gives no card. "pc3" gives one for slot 3, with the middle number of
    // "4,5,6" as its rarity.
    ASSERT_EQ(fighter->produceDeck.size(), 1u);
    EXPECT_EQ(fighter->produceDeck[0].slot, 3);
    EXPECT_EQ(fighter->produceDeck[0].rarityType, 5);

    // "pn" counts from one and the slots from zero, so 6 is found at 5.
    ASSERT_TRUE(fighter->runeSlots[5]);
    const auto& worn = *fighter->runeSlots[5];
    EXPECT_EQ(worn.plusCount, 4);
    // With "mect" 2 the value comes as a fraction and is kept in percent: 0.12 becomes 12.
    EXPECT_EQ(worn.mainOption.effectValue, 12);
    EXPECT_EQ(worn.bonusOption.effectValue, 0) << "it has no type";
    EXPECT_EQ(worn.getSubOptionCount(), 1) << "the list ends with the first one missing";
}

TEST_F(ApiUtilTest, FighterAndRunesKnowTheirOwner) {
    using Fighter = parameter::user::BattleCharacter;
    player().auth.userId = 5;
    const VariantMap rune{{"ri", 1}, {"pn", 1}, {"pc", 0}, {"mbst", 1}, {"mect", 1}, {"mev", 1}};
    // "ui" in the map decides, and without it the given owner does. Whoever has the player's
    // number, here 5, is `OWN` even without being given as the player; the flag beside 6 makes a
    // stranger `FOLLOWED`.
    const struct {
        VariantMap word;
        api::Owner owner;
        int64_t userId;
        int32_t kind;
    } cases[] = {{{}, api::Owner::player(), 5, Fighter::OWN},
                 {{}, {6}, 6, Fighter::SUPPORTER_OR_ENEMY},
                 {{}, {6, true}, 6, Fighter::FOLLOWED},
                 {{{"ui", 7}}, {}, 7, Fighter::SUPPORTER_OR_ENEMY},
                 {{{"ui", 5}}, {}, 5, Fighter::OWN}};
    for (const auto& c : cases) {
        VariantMap map = c.word;
        map["ci"] = 1;
        map["rl"] = VariantVector{rune};
        const auto fighter = api::ApiUtil::convertToBattleCharacter(map, c.owner);
        EXPECT_EQ(fighter->userId, c.userId);
        // Runes carry no owner in the map, so they have to take over the fighter's.
        EXPECT_EQ(fighter->runeSlots[0]->userId, c.userId);
        EXPECT_EQ(fighter->ownerType, c.kind) << c.userId;
    }
    // The player's number set above must not reach other tests.
    parameter::user::Data::destroyInstance();
}
