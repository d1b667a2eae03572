#include "app/parameter/user/BattleCharacter.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "tests/app/parameter/master/Tables.h"

namespace talvek::parameter::user {

using master::BattleStatusType;
using master::Rank;

class BattleCharacterTest : public master::TablesTest {
protected:
    static std::shared_ptr<Rune> makeRune(int32_t positionNo, const master::Rune* kind = nullptr) {
        auto rune = std::make_shared<Rune>();
        rune->positionNo = Rune::Position(positionNo);
        rune->master = kind;
        rune->useFlag = true;
        return rune;
    }
};

TEST_F(BattleCharacterTest, StatusesGrowOverTheMiddleValue) {
    const struct {
        int32_t middleLevel, level;
        float value;
    } CASES[] = {{50, 1, 100}, {50, 50, 200}, {50, 99, 400}, {11, 6, 150}, {1, 1, 200}, {99, 99, 200}, {99, 100, 400}};
    for (const auto& [middleLevel, level, value] : CASES) {
        master::BattleStatus status{BattleStatusType::ATTACK, "", ""};
        master::CharacterStatus curve;
        curve.battleStatus = &status;
        curve.minValue = 100;
        curve.middleValue = 200;
        curve.maxValue = 400;
        curve.middleLevel = middleLevel;
        BattleCharacter character;
        character.setParameter({&curve}, level);
        EXPECT_FLOAT_EQ(character.getStatus(BattleStatusType::ATTACK), value) << middleLevel << " at " << level;
        EXPECT_EQ(character.hp, 0);
    }
}

TEST_F(BattleCharacterTest, AnEnemyFightsWithItsOwnSkillsAndRunes) {
    const master::Data& data = build(R"({
        "mSkill": [{"skillId": 1, "skillType": 1}, {"skillId": 2}, {"skillId": 3}, {"skillId": 4}],
        "mSkillCondition": [{"skillId": 1, "skillLevel": 1, "assessmentPoint": 5000},
                            {"skillId": 4, "skillLevel": 5, "assessmentPoint": 60}],
        "mDefaultSkill": [{"characterId": 7, "skillId": 1, "skillLevel": 1, "slot": 0},
                          {"characterId": 7, "skillId": 2, "skillLevel": 1, "slot": 1},
                          {"characterId": 7, "skillId": 3, "skillLevel": 1, "slot": 2}],
        "mCharacterStatus": [{"characterId": 7, "battleStatusType": 1, "middleValue": 500, "middleLevel": 20}],
        "mCharacter": [{"characterId": 7, "name": "용"}],
        "mRune": [{"runeId": 9}], "mRuneImagePath": [{"runeType": 0}],
        "mQuestStageEnemySkill": [{"internalId": 1, "skillId": 4, "level": 5, "slot": 1},
                                  {"internalId": 1, "skillId": 0, "slot": 2},
                                  {"internalId": 1, "skillId": 3, "level": 2, "slot": 3}],
        "mQuestStageEnemyRune": [{"internalId": 1, "runeId": 9, "positionNo": 6}],
        "mProduceBattleStatusRank": [{"battleStatusType": 1, "minValue": 0, "assessmentPoint": 10},
                                     {"battleStatusType": 1, "minValue": 400, "assessmentPoint": 40}],
        "mProduceTotalRank": [{"rank": 1, "minAssessmentPoint": -1}, {"rank": 2, "minAssessmentPoint": 99},
                              {"rank": 3, "minAssessmentPoint": 100}]})");
    master::QuestStageEnemy enemy;
    enemy.characterId = 7;
    enemy.level = 20;
    enemy.internalId = 1;
    BattleCharacter character, again;
    character.setEnemy(&enemy);
    again.setEnemy(&enemy);
    EXPECT_EQ(character.name, "용");
    EXPECT_EQ(character.hp, 500);
    EXPECT_TRUE(character.isOtherUserCharacter());
    ASSERT_EQ(character.skills.size(), 3u);
    EXPECT_EQ(character.getLeaderSkill(), data.findSkill(1));
    EXPECT_EQ(character.getSkill(1)->skill, data.findSkill(4));
    EXPECT_EQ(character.getSkill(2), nullptr);
    EXPECT_EQ(character.getSkill(3)->skillLevel, 2);
    ASSERT_TRUE(character.runeSlots[5]);
    EXPECT_EQ(character.runeSlots[5], again.runeSlots[5]);
    // 40 points for its HP and 60 for a skill: a rank takes more than its limit.
    EXPECT_EQ(character.rank, 2);
}

TEST_F(BattleCharacterTest, RunesAndTheirSetsRaiseStatuses) {
    const master::Data& data = build(R"({
        "mRune": [{"runeId": 1, "runeType": 2}, {"runeId": 2, "runeType": 5}], "mRuneImagePath": [{"runeType": 2}, {"runeType": 5}],
        "mRuneSetEffect": [{"runeType": 2, "setCount": 2, "setEffectCalcType": 2, "setEffectValue": 0.15},
                           {"runeType": 5, "setCount": 0, "setEffectCalcType": 2, "setEffectValue": 0.5}]})");
    BattleCharacter character;
    character.hp = 1000;
    character.criticalHitRate = 30;
    character.setRune(makeRune(1, data.findRuneById(2)));
    Rune& rune = *character.runeSlots[0];
    rune.mainOption = {BattleStatusType::HP, master::Rune::CalcType::PERCENT, 10};
    rune.bonusOption = {BattleStatusType::HP, master::Rune::CalcType::FIXED, 50};
    rune.subOptions[3] = {BattleStatusType::CRITICAL_RATE, master::Rune::CalcType::PERCENT, 10};
    EXPECT_EQ(character.getStatusRune(BattleStatusType::HP), 150);
    EXPECT_EQ(character.getStatusRune(BattleStatusType::CRITICAL_RATE), 10);
    for (int position = 2; position <= 4; ++position) character.setRune(makeRune(position, data.findRuneById(1)));
    EXPECT_EQ(character.getSetEffectList().size(), 1u);
    character.setRune(makeRune(5, data.findRuneById(1)));
    EXPECT_EQ(character.getSetEffectList().size(), 2u);
    EXPECT_EQ(character.getStatusRune(BattleStatusType::HP), 450);
}

TEST_F(BattleCharacterTest, ASlotHoldsOneRune) {
    BattleCharacter character;
    const auto first = makeRune(3), second = makeRune(3), nowhere = makeRune(7);
    second->userRuneId = 5;
    second->useFlag = false;
    player().runes = {second};
    character.setRune(first);
    character.equipRune(6);
    EXPECT_EQ(character.runeSlots[2], first);
    character.equipRune(5);
    EXPECT_EQ(character.runeSlots[2], second);
    EXPECT_FALSE(first->useFlag);
    character.equipRune(5);
    EXPECT_TRUE(second->useFlag);
    character.setRune(nowhere);
    character.releaseRune(0);
    character.releaseRune(7);
    EXPECT_TRUE(nowhere->useFlag);
    character.releaseRune(3);
    EXPECT_FALSE(second->useFlag);
    EXPECT_FALSE(character.runeSlots[2]);
}

TEST_F(BattleCharacterTest, RankPictures) {
    EXPECT_EQ(BattleCharacter::getRankSprite(Rank::SS), "2d/common/icon/common_icon_rank_ss.png");
    EXPECT_EQ(BattleCharacter::getRankSprite(Rank(10)), "2d/common/icon/common_icon_rank_g.png");
    EXPECT_EQ(BattleCharacter::getRankLargeSprite(Rank::S), "2d/common/icon/common_rank_icon_s_m.png");
    EXPECT_EQ(BattleCharacter::getRankLargeSprite(Rank::SS), "2d/common/icon/common_rank_icon_g_m.png");
    EXPECT_EQ(BattleCharacter::getRankCharUpper(Rank::SS), "SS");
    EXPECT_EQ(BattleCharacter::getFontByRank(Rank::B), "2d/font/font_01_green-export.fnt");
    EXPECT_EQ(BattleCharacter::getFontByRank(Rank::NONE), "2d/font/font_01_gold-export.fnt");
}

TEST_F(BattleCharacterTest, ReadsThePartyOfItsRun) {
    const BattleCharacterLog::ProduceCharacter member("100203,5,30,5000000000,2,9", 4);
    EXPECT_EQ(member.characterId, 100203);
    EXPECT_EQ(member.ownerKey, 5000000000);
    EXPECT_EQ(member.awakenCount, 2);
    EXPECT_EQ(member.slot, 4);
    EXPECT_EQ(BattleCharacterLog::ProduceCharacter("7", 1).level, 0);
}

}  // namespace talvek::parameter::user
