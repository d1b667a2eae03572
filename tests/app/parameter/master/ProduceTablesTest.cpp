#include "tests/app/parameter/master/Tables.h"

namespace talvek::parameter::master {

using std::vector;
using Status = EffectStatusType;

class ProduceTablesTest : public TablesTest {};

TEST_F(ProduceTablesTest, PointsStayBetweenNothingAnd999) {
    ExperimentPoint points{500, 997, 3, 7};
    EXPECT_EQ(points.add(Status::AGILITY, 5), 2);
    EXPECT_EQ(points.add(Status::DEXTERITY, -5), -3);
    EXPECT_EQ(points.sub(Status::SPIRIT, 5), 5);
    EXPECT_EQ(points.add(Status(7), 5), 0);
    EXPECT_EQ(points.get(Status::AGILITY), 999);
    EXPECT_EQ(points.get(Status::DEXTERITY), 0);
    EXPECT_EQ(points.get(Status(7)), 0);
    points.spirit = 7;
    points *= 1.5f;
    EXPECT_EQ(points.strength, 750);
    EXPECT_EQ(points.agility, 999);
    EXPECT_EQ(points.spirit, 10);
    EXPECT_EQ(ExperimentPoint::getTrickEventExperimentPoint(5).dexterity, 16);
    EXPECT_EQ(ExperimentPoint::getTrickEventExperimentPoint(7).strength, 0);
}

TEST_F(ProduceTablesTest, ATrainingGivesThePointsOfItsLevel) {
    const Data& data = build(R"({
        "mTrainingDetail": [
            {"trainingId": 2, "trainingLevel": 1, "effectValue": 10, "effectStatusType": 1},
            {"trainingId": 2, "trainingLevel": 2, "effectValue": 600, "effectStatusType": 1},
            {"trainingId": 2, "trainingLevel": 2, "effectValue": 600, "effectStatusType": 1},
            {"trainingId": 2, "trainingLevel": 2, "effectValue": 5, "effectStatusType": 4},
            {"trainingId": 2, "trainingLevel": 2, "effectValue": 5, "effectStatusType": 9}],
        "mTraining": [{"trainingId": 2, "trainingLevel": 1}, {"trainingId": 2, "trainingLevel": 2}, {"trainingId": 7}]})");
    const ExperimentPoint points = data.getTrainingExperiencePoint(2, 2);
    EXPECT_EQ(points.strength, 999);
    EXPECT_EQ(points.spirit, 5);
    EXPECT_EQ(data.getTrainingExperiencePoint(2, 3).strength, 0);
    EXPECT_EQ(data.getTrainingMenuPtr(2, 2)->details.size(), 5u);
    EXPECT_EQ(data.findTrainingById(2)->trainingLevel, 1);
    EXPECT_EQ(data.findTrainingById(2)->getName(), "완력");
    EXPECT_EQ(data.findTrainingById(7)->getName(), "");
    EXPECT_EQ(data.findTrainingById(2)->getTrainingIcon(), "2d/produce/common/icon/produce_training_selecter_icon_02.png");
}

TEST_F(ProduceTablesTest, TheLastOpenRouteIsTaken) {
    const Data& data = build(R"({"mProduceSection": [
        {"produceId": 1, "sectionGroupId": 1, "routeId": 2, "startDatetime": 1600000000, "endDatetime": 1600000000},
        {"produceId": 1, "sectionGroupId": 1, "routeId": 3, "startDatetime": 1500000000, "endDatetime": 1599999999},
        {"produceId": 1, "sectionGroupId": 2, "routeId": 4, "startDatetime": 0, "endDatetime": 1700000000},
        {"produceId": 1, "sectionGroupId": 1, "routeId": 1, "startDatetime": 0, "endDatetime": 1700000000}]})");
    EXPECT_EQ(data.findProduceRouteId(1), 2);
    EXPECT_EQ(data.findProduceRouteId(2), 1);
}

TEST_F(ProduceTablesTest, SettingsAreNumbers) {
    const Data& data = build(R"({"mProduceConfig": [
        {"configType": 301, "configValue": "0.85"}, {"configType": 302, "configValue": "none"}]})");
    EXPECT_EQ(data.getProduceConfigValueById(301), 0.85);
    EXPECT_EQ(data.getProduceConfigValueById(302), 0);
    EXPECT_EQ(data.getProduceConfigValueById(303), 0);
}

TEST_F(ProduceTablesTest, AChoiceOfAStoryGivesSkillsItemsAndEvaluations) {
    const Data& data = build(R"({
        "mSkill": [{"skillId": 5}],
        "mSkillDiscount": [{"discountId": 6}],
        "mProduceScriptConfig": [
            {"scriptId": 7, "internalId": 1, "attackSkill": "5,3", "defenseSkill": "4,2", "supportSkill": "5",
             "skillDiscount": "6,2", "characterEvaluation1": "10,1", "characterEvaluation2": "",
             "characterEvaluation3": "30,-3", "itemId": 8, "itemCount": 9},
            {"scriptId": 7, "internalId": 2, "itemCount": 9}]})");
    const auto choices = data.getProduceScriptConfigPtrList(7);
    ASSERT_EQ(column(choices, &ProduceScriptConfig::internalId), vector<int32_t>({2, 1}));
    EXPECT_EQ(choices[0]->itemCount, 0);
    EXPECT_EQ(choices[0]->attackSkill.skill, nullptr);
    const ProduceScriptConfig& choice = *choices[1];
    EXPECT_EQ(choice.attackSkill.skill, data.findSkill(5));
    EXPECT_EQ(choice.attackSkill.level, 3);
    EXPECT_EQ(choice.defenseSkill.skill, nullptr);
    EXPECT_EQ(choice.supportSkill.skill, nullptr);
    EXPECT_EQ(choice.skillDiscount.discount, data.findSkillDiscount(6));
    EXPECT_EQ(choice.skillDiscount.level, 2);
    EXPECT_EQ(choice.characterEvaluations, (vector<std::pair<int32_t, int32_t>>({{10, 1}, {30, -3}})));
    EXPECT_EQ(choice.itemCount, 9);
}

TEST_F(ProduceTablesTest, StoriesAreFoundByCharacter) {
    const Data& data = build(R"({
        "mProduceScript": [{"scriptId": 9, "title": "first", "scriptRarityType": 3}, {"scriptId": 9, "title": "second"}],
        "mProduceCharacterScript": [
            {"characterId": 1, "scriptId": 8, "routeId": 1},
            {"characterId": 1, "scriptId": 9, "routeId": 2, "mainCharacterFlag": 1},
            {"characterId": 1, "scriptId": 9, "routeId": 3, "eventId": 4},
            {"characterId": 2, "scriptId": 9, "routeId": 4}],
        "mProduceMainScript": [{"produceId": 1, "routeId": 1, "scriptId": 9}]})");
    const auto routes = [](const auto& rows) { return column(rows, &ProduceCharacterScript::routeId); };
    EXPECT_EQ(routes(data.findProduceCharacterScriptLists(1)), vector<int32_t>({1, 2, 3}));
    EXPECT_EQ(routes(data.findProduceCharacterScriptListByFlag(1, false)), vector<int32_t>({3, 1}));
    EXPECT_EQ(routes(data.findProduceCharacterScriptListByEventId(1, 4)), vector<int32_t>({3}));
    EXPECT_EQ(data.findProduceCharacterScriptByScriptId(9)->routeId, 2);
    EXPECT_EQ(data.findProduceCharacterScriptByScriptId(1, 9)->routeId, 3);
    EXPECT_EQ(data.findProduceCharacterScriptByScriptId(8), nullptr);
    const ProduceScript* const script = data.findProduceMainScriptPtrList(1, 1).at(0)->script;
    EXPECT_EQ(script->title, "first");
    EXPECT_TRUE(script->isFullfilledRarity(4));
    EXPECT_FALSE(script->isFullfilledRarity(5));
}

TEST_F(ProduceTablesTest, ACourseBringsItsCrowd) {
    const Data& data = build(R"({
        "mProduce": [{"produceId": 1, "uniqueMobCharacterIds": "12,13,11"}, {"produceId": 2, "uniqueMobCharacterIds": ""}],
        "mCharacter": [{"characterId": 11}, {"characterId": 12}]})");
    EXPECT_EQ(column(data.generateMobCharactersByProduceId(1), &Character::characterId), vector<int32_t>({12, 11}));
    EXPECT_TRUE(data.generateMobCharactersByProduceId(2).empty());
    EXPECT_TRUE(data.generateMobCharactersByProduceId(3).empty());
}

TEST_F(ProduceTablesTest, EnemiesBelongToABattleAndADifficulty) {
    const Data& data = build(R"({
        "mProduceEnemyLeaderCharacter": [
            {"produceId": 1, "battleType": 2, "routeId": 1, "enemyDifficultyType": 3, "leaderCharacterId": 50},
            {"produceId": 1, "battleType": 2, "routeId": 1, "enemyDifficultyType": 3, "leaderCharacterId": 51},
            {"produceId": 1, "battleType": 2, "routeId": 1, "enemyDifficultyType": 1, "leaderCharacterId": 52}],
        "mProduceEnemySupportCharacter": [{"leaderCharacterId": 51, "supportCharacterId1": 501, "supportCharacterId2": 0,
                                           "supportCharacterId3": 503}],
        "mProduceEnemyConfig": [
            {"produceId": 1, "battleType": 2, "routeId": 1, "enemyDifficultyType": 1, "enemyLevel": 10},
            {"produceId": 1, "battleType": 2, "routeId": 1, "enemyDifficultyType": 3, "enemyLevel": 30}]})");
    const auto second = ProduceBattleType::SECOND_ROUND;
    const auto leaders = data.findProduceEnemyLeaderCharacterListForLottery(1, second, 1, DifficultyType::SUPER_HARD);
    EXPECT_EQ(column(leaders, &ProduceEnemyLeaderCharacter::leaderCharacterId), vector<int32_t>({50, 51}));
    const auto* leader = data.findProduceEnemyLeaderCharacterByKey(1, second, 1, DifficultyType::SUPER_HARD, 51);
    ASSERT_EQ(leader, leaders.at(1));
    EXPECT_EQ(data.findProduceEnemyConfigByProduceEnemyLeaderCharacter(leader)->enemyLevel, 30);
    EXPECT_EQ(data.findProduceEnemySupportCharacterPtrListByKey(51).at(0)->supportCharacterIds, vector<int32_t>({501, 503}));
}

TEST_F(ProduceTablesTest, AStatusHasTheHighestRankThatItReaches) {
    const Data& data = build(R"({"mProduceBattleStatusRank": [
        {"battleStatusType": 2, "battleStatusRank": 3, "minValue": 200},
        {"battleStatusType": 2, "battleStatusRank": 1, "minValue": 0},
        {"battleStatusType": 2, "battleStatusRank": 2, "minValue": 100},
        {"battleStatusType": 2, "battleStatusRank": 9, "minValue": 100},
        {"battleStatusType": 3, "battleStatusRank": 8, "minValue": 120}]})");
    const auto rank = [&](float value) {
        const auto* row = data.findProduceBattleStatusRank(BattleStatusType::ATTACK, value);
        return row ? row->battleStatusRank : -1;
    };
    EXPECT_EQ(rank(150), 2);
    EXPECT_EQ(rank(99.9f), 1);
    EXPECT_EQ(rank(-1), -1);
    EXPECT_EQ(data.findProduceBattleStatusRank(BattleStatusType::ATTACK, 3)->minValue, 200);
}

TEST_F(ProduceTablesTest, ExtraBattlesComeByPriorityWhileTheyLast) {
    const Data& data = build(R"({"mProduceExtraBattleAppearance": [
        {"produceId": 1, "priority": 1, "startDatetime": 1600000000, "endDatetime": 1600000000},
        {"produceId": 1, "priority": 5, "startDatetime": 1500000000},
        {"produceId": 1, "priority": 3, "startDatetime": 1500000000, "endDatetime": 1700000000},
        {"produceId": 1, "priority": 7, "startDatetime": 1500000000, "endDatetime": 1599999999},
        {"produceId": 1, "priority": 8, "startDatetime": 1600000001},
        {"produceId": 2, "priority": 9}]})");
    EXPECT_EQ(column(data.getEnableProduceExtraBattleAppearanceList(1), &ProduceExtraBattleAppearance::priority),
              vector<int32_t>({5, 3, 1}));
}

TEST_F(ProduceTablesTest, RanksLeadToLinesAndLevels) {
    const Data& data = build(R"({
        "mProduceGenericComment": [{"characterId": 1, "comment": "a,b,c"}],
        "mProduceTotalRank": [
            {"rank": 15, "rankInitialId": 6, "minAssessmentPoint": 500},
            {"rank": 25, "rankInitialId": 7, "minAssessmentPoint": 900},
            {"rank": 24, "rankInitialId": 7, "minAssessmentPoint": 800},
            {"rank": 26, "rankInitialId": 8, "minAssessmentPoint": 950}],
        "mProduceRecommendLevel": [
            {"rank": 10, "nextTargetRankInitialId": 7, "recommendLevel": 40},
            {"rank": 20, "nextTargetRankInitialId": 8, "recommendLevel": 60}]})");
    using Line = ProduceGenericComment::Type;
    EXPECT_EQ(data.findProduceGenericCommentText(1, Line(1)), "b");
    EXPECT_EQ(data.findProduceGenericCommentText(1, Line(3)), "무효 범용 대사");
    EXPECT_EQ(data.findProduceGenericCommentText(1, Line(-1)), "무효 범용 대사");
    EXPECT_EQ(data.findProduceGenericCommentText(2, Line(0)), "무효 범용 대사");
    EXPECT_EQ(data.getLowestProduceTotalRank()->rank, 15);
    EXPECT_EQ(data.getLowestProduceTotalRankByRankInitialId(Rank::A)->rank, 24);
    EXPECT_EQ(data.findProduceRecommendLevel(25)->recommendLevel, 60);
    EXPECT_EQ(data.findProduceRecommendLevel(15)->recommendLevel, 40);
    EXPECT_EQ(data.findProduceRecommendLevel(26), nullptr);
    // A rank that the ladder lacks is below all grades.
    EXPECT_EQ(data.findProduceRecommendLevel(99)->recommendLevel, 60);
}

TEST_F(ProduceTablesTest, TheNewestPriceInForceCounts) {
    const Data& data = build(R"({
        "mProduceConsumeEnergy": [
            {"produceId": 1, "consumeEnergy": 10, "startDatetime": 1500000000, "endDatetime": 1600000000},
            {"produceId": 1, "consumeEnergy": 20, "startDatetime": 1550000000, "endDatetime": 1600000000},
            {"produceId": 1, "consumeEnergy": 30, "startDatetime": 1550000000, "endDatetime": 1600000000},
            {"produceId": 1, "consumeEnergy": 40, "startDatetime": 1560000000, "endDatetime": 1599999999}],
        "mProduceTataraCharacterSpartaCoefficient": [{"minRarityType": 5}, {"minRarityType": 1}, {"minRarityType": 3}]})");
    EXPECT_EQ(data.findEnableProduceConsumeEnergy(1)->consumeEnergy, 20);
    EXPECT_EQ(data.findEnableProduceConsumeEnergy(2), nullptr);
    EXPECT_EQ(data.findProduceTataraCharacterSpartaCoefficient(4)->minRarityType, 3);
    EXPECT_EQ(data.findProduceTataraCharacterSpartaCoefficient(0), nullptr);
}

}  // namespace talvek::parameter::master
