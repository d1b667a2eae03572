#include "app/parameter/SkillConvertor.h"
#include "tests/app/parameter/master/Tables.h"

namespace talvek::parameter::master {

using std::vector;

class MasterSkills : public TablesTest {};

TEST_F(MasterSkills, ASkillKeepsTheCorrectionsUpToItsLevel) {
    const Data& data = build(R"({"mSkillDetail": [
        {"skillId": 7, "skillLevel": 1, "skillEffectType": 1}, {"skillId": 7, "skillLevel": 2, "skillEffectType": 4},
        {"skillId": 7, "skillLevel": 3, "skillEffectType": 1}, {"skillId": 7, "skillLevel": 4, "skillEffectType": 1},
        {"skillId": 8, "skillLevel": 1, "skillEffectType": 1}]})");
    EXPECT_EQ(column(data.findSkillCorrections(7, 3, SkillCorrection::EffectType::DAMAGE), &SkillCorrection::skillLevel),
              vector<int32_t>({1, 3}));
    EXPECT_EQ(SkillCorrection::getEffectTypeDescription(SkillCorrection::EffectType::DAMAGE, 12.7f), "데미지량 12%");
    EXPECT_EQ(SkillCorrection::getEffectTypeName(SkillCorrection::EffectType(99)), "");
}

TEST_F(MasterSkills, ADiscountFitsByRarityAndElement) {
    const Data& data = build(R"({
        "mElement": [{"elementType": 1}, {"elementType": 2}],
        "mSkillDiscount": [{"discountId": 1, "skillRarityType": 2, "elementType": 2},
                           {"discountId": 2, "skillRarityType": 2, "elementType": 1},
                           {"discountId": 3, "skillRarityType": 2, "elementType": 9}],
        "mSkillDiscountDetail": [{"discountId": 9, "discountLevel": 1}, {"discountId": 2, "discountLevel": 1},
                                 {"discountId": 2, "discountLevel": 2, "discountRate": 0.5}],
        "mSkill": [{"skillId": 1, "skillRarityType": 2, "elementType": 1}, {"skillId": 2, "skillRarityType": 2}]})");
    EXPECT_EQ(data.findSkillDiscountBySkill(data.findSkill(1))->discountId, 2);
    EXPECT_EQ(data.findSkillDiscountBySkill(data.findSkill(2))->discountId, 3);
    EXPECT_EQ(data.findSkillDiscountDetail(2, 2)->discountRate, 0.5f);
    EXPECT_EQ(data.findSkillDiscountDetailPtrList(2).size(), 2u);
    EXPECT_EQ(data.findSkillDiscountDetailPtrList(2, 1).size(), 1u);
}

TEST_F(MasterSkills, LeaderSkillsAndTargets) {
    Skill skill;
    skill.scriptPath = "3,2";
    EXPECT_EQ(skill.asLeaderSkill().target, Skill::LeaderSkill::Target::PVP);
    EXPECT_EQ(skill.asLeaderSkill().battleStatusType, BattleStatusType::ATTACK);
    EXPECT_EQ(skill.asLeaderSkill().value, 0);
    std::string all, friends;
    for (int target = 0; target <= 11; ++target) {
        skill.targetType = Skill::Target(target);
        if (skill.isTargetAll()) all += std::to_string(target) + " ";
        if (skill.isTargetFriend()) friends += std::to_string(target) + " ";
    }
    EXPECT_EQ(all, "6 7 8 9 10 ");
    EXPECT_EQ(friends, "1 2 3 4 6 7 9 ");
}

// Each trainer skill has its own highest level.
TEST_F(MasterSkills, ATrainerSkillIsLearntToTheEndByItsOwnLevels) {
    const Data& data = build(R"({"mTrainerSkill": [
        {"trainerSkillId": 1, "trainerSkillType": 0, "trainerSkillKey": 3, "level": 4},
        {"trainerSkillId": 2, "trainerSkillType": 0, "trainerSkillKey": 3, "level": 5},
        {"trainerSkillId": 3, "trainerSkillType": 0, "trainerSkillKey": 4, "level": 6}]})");
    EXPECT_FALSE(data.isMaxLevelTrainerSkill(data.findTrainerSkill(1)));
    EXPECT_TRUE(data.isMaxLevelTrainerSkill(data.findTrainerSkill(2)));
    EXPECT_EQ(data.getTrainerSkillMaxLevel(TrainerSkill::TrainerSkillType::SPECIAL_TRAINING, 9), 0);
}

TEST_F(MasterSkills, FindsWhoCanLearnASkill) {
    build(R"({
        "mSkill": [{"skillId": 5}, {"skillId": 6}],
        "mDefaultSkill": [{"characterId": 1, "skillId": 5}, {"characterId": 2, "skillId": 6}, {"characterId": 3, "skillId": 5}],
        "mProduceScriptConfig": [{"scriptId": 10, "attackSkill": "6,1"}, {"scriptId": 11, "supportSkill": "5,1"}],
        "mProduceScript": [{"scriptId": 10}, {"scriptId": 11}],
        "mProduceCharacterScript": [{"characterId": 3, "scriptId": 11}, {"characterId": 4, "scriptId": 10},
                                    {"characterId": 1, "scriptId": 11}, {"characterId": 7, "scriptId": 99}]})");
    EXPECT_EQ(SkillConvertor::getCharacterIdListFromSkillId(5), vector<int32_t>({1, 3, 1}));
}

}  // namespace talvek::parameter::master
