#include "app/parameter/user/Rune.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/parameter/master/Tables.h"

namespace talvek::parameter::master {

class RuneTablesTest : public TablesTest {};

TEST_F(RuneTablesTest, SetsStoreWholePercentAndTellWhatTheyDo) {
    const Data& data = build(R"({"mRuneSetEffect": [
        {"runeType": 5, "setCount": 2, "setEffectCalcType": 2, "setEffectValue": 0.155},
        {"runeType": 2, "setCount": 2, "setEffectCalcType": 1, "setEffectValue": 2.4},
        {"runeType": 3, "setCount": 4, "setEffectCalcType": 1, "setEffectValue": 2.5},
        {"runeType": 8, "setCount": 4, "setEffectCalcType": 3, "setEffectValue": 7}]})");
    EXPECT_EQ(data.findRuneSetEffect(RuneType::HP)->setEffectValue, 2);
    EXPECT_EQ(data.findRuneSetEffect(RuneType::CRITICAL_RATE)->setEffectValue, 3);
    EXPECT_EQ(Rune::getDescriptionText(RuneType::ATTACK), "2개의 세트로\n공격16%증가");
    EXPECT_EQ(Rune::getDescriptionText(RuneType::HP), "2개의 세트로\nHP2증가");
    EXPECT_EQ(Rune::getDescriptionText(RuneType::STUN), "4개의 세트로\n기절7초증가");
    EXPECT_EQ(Rune::getDescriptionText(RuneType::DEFENSE), "");
}

TEST_F(RuneTablesTest, AnEnemysRuneHasTheOptionsOfItsRow) {
    const ExpectedAssertion badInput;
    const Data& data = build(R"({
        "mRune": [{"runeId": 7, "name": "sun"}], "mRuneImagePath": [{"runeType": 0}],
        "mQuestStageEnemyRune": [
            {"questEnemyGroupId": 4, "internalId": 1, "runeId": 7},
            {"questEnemyGroupId": 5000000000, "internalId": 2, "runeId": 7},
            {"questEnemyGroupId": 5000000000, "internalId": 1, "runeId": 7, "positionNo": 3,
             "mainBattleStatusType": 2, "mainEffectCalcType": 2, "mainEffectValue": 0.125,
             "subBattleStatusType1": 4, "subEffectCalcType1": 1, "subEffectValue1": 12.9,
             "subBattleStatusType3": 4, "subEffectCalcType3": 1, "subEffectValue3": 5,
             "bonusBattleStatusType": 4, "bonusEffectValue": 5},
            {"questEnemyGroupId": 5000000000, "internalId": 1, "runeId": 99}]})");
    QuestStageEnemy enemy;
    enemy.questEnemyGroupId = 5000000000;
    enemy.internalId = 1;
    const auto runes = data.findQuestStageEnemyRunes(&enemy);
    ASSERT_EQ(runes.size(), 2u);
    const user::Rune& rune = *runes[0]->rune;
    EXPECT_EQ(rune.getFullName(), "[우상]sun");
    EXPECT_EQ(rune.mainOption.getTypeStr() + rune.mainOption.getValueStr(), "공격력+12%");
    EXPECT_EQ(rune.getSubOptionCount(), 1);
    EXPECT_EQ(rune.subOptions[0].getValueStr(), "+12");
    EXPECT_EQ(rune.bonusOption.calcType, Rune::CalcType::NONE);
    EXPECT_EQ(runes[1]->rune->master, nullptr);
}

}  // namespace talvek::parameter::master
