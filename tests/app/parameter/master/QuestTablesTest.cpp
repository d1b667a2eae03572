#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/Data.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/parameter/master/Tables.h"

namespace talvek::parameter::master {

using std::vector;

class QuestTablesTest : public TablesTest {};

TEST_F(QuestTablesTest, FindsTheWayThroughAreasAndStages) {
    const Data& data = build(R"({
        "mQuestArea": [{"questAreaId": 101, "areaType": 1}, {"questAreaId": 103, "areaType": 1},
                       {"questAreaId": 102, "areaType": 1}, {"questAreaId": 201, "areaType": 4, "eventId": 7},
                       {"questAreaId": 202, "areaType": 4, "eventId": 8}, {"questAreaId": 203, "areaType": 4, "eventId": 7},
                       {"questAreaId": 301, "areaType": 2}, {"questAreaId": 302, "areaType": 2}],
        "mQuestStage": [{"questAreaId": 101, "questStageId": 1, "difficultyType": 1},
                        {"questAreaId": 101, "questStageId": 2, "difficultyType": 2},
                        {"questAreaId": 101, "questStageId": 2, "difficultyType": 1, "clearableCount": 1}]})");
    const auto next = [&](int32_t id) {
        const QuestArea* area = data.findNextQuestArea(data.findQuestArea(id));
        return area ? area->questAreaId : 0;
    };
    EXPECT_EQ(next(101), 103);
    EXPECT_EQ(next(103), 0);
    EXPECT_EQ(next(201), 203);
    EXPECT_EQ(next(301), 0);

    const QuestStage* const first = data.findQuestStage(101, DifficultyType::NORMAL, 1);
    const QuestStage* const second = data.findQuestStage(101, DifficultyType::NORMAL, 2);
    EXPECT_EQ(data.findNextQuestStage(first), second);
    EXPECT_EQ(data.findNextQuestStage(second), nullptr);
    EXPECT_EQ(data.findPreviousQuestStage(second), first);
    const ExpectedAssertion badInput;
    EXPECT_EQ(data.findPreviousQuestStage(first), nullptr);
    EXPECT_TRUE(data.findQuestArea(101)->isOnceClearableArea());
    EXPECT_FALSE(data.findQuestArea(102)->isOnceClearableArea());
}

TEST_F(QuestTablesTest, NamesModelsAndStages) {
    const struct {
        QuestArea::Type type;
        int32_t areaId, bgNo, waveCode;
        const char* path;
    } MODELS[] = {
        {QuestArea::Type::NORMAL, 105, 0, 12, "3d/models/bg/bg_qst05/bg_qst05_wave02_01.c3b"},
        {QuestArea::Type::NORMAL, 105, 1003, 0, "3d/models/bg/bg_evt003/bg_evt003_wave01_01.c3b"},
        {QuestArea::Type::EXTRA, 105, 7, 123, "3d/models/bg/bg_spc07_02a/bg_spc07_wave03_02a.c3b"},
    };
    for (const auto& model : MODELS) {
        QuestArea area;
        area.areaType = model.type;
        area.questAreaId = model.areaId;
        EXPECT_EQ(area.getBgPath(model.waveCode, model.bgNo), model.path);
    }

    QuestStage stage;
    stage.questAreaId = 1204;
    stage.stageId = 3;
    stage.difficultyType = DifficultyType::HARD;
    QuestArea area;
    area.areaName = "숲";
    const auto name = [&](QuestArea::Type type) {
        area.areaType = type;
        return stage.getName(area);
    };
    EXPECT_EQ(name(QuestArea::Type::NORMAL), "숲 4-3");
    EXPECT_EQ(name(QuestArea::Type::EXTRA), "숲 제3계층");
    EXPECT_EQ(name(QuestArea::Type::EVENT), "숲 -3");
    EXPECT_EQ(name(QuestArea::Type::BOOST), "");
    stage.stageName = "끝";
    EXPECT_EQ(name(QuestArea::Type::NORMAL), "끝");
    EXPECT_EQ(stage.getPreNovelScriptPath(), "script/qst/2/qst_1204_3_pre.lua");

    EXPECT_EQ(area.getReleaseAnimationCcbiPath(2), "ccbi/parts/quest/animation/AreaOpen2.ccbi");
    area.releaseAnimationCcbiPath = "ccbi/%s%d.ccbi";
    EXPECT_EQ(area.getReleaseAnimationCcbiPath(1), "ccbi/%s1.ccbi");
}

TEST_F(QuestTablesTest, AStagePaysTheNewestRewardsInForce) {
    const Data& data = build(R"({
        "mItem": [{"itemId": 1}],
        "mReward": [{"rewardGroupId": 1, "giftId": 11}, {"rewardGroupId": 2, "giftId": 12}, {"rewardGroupId": 3, "giftId": 13},
                    {"rewardGroupId": 4, "giftId": 14, "giftType": 12}, {"rewardGroupId": 5, "giftType": 9}],
        "mQuestStage": [{"questAreaId": 1, "questStageId": 1, "difficultyType": 1},
                        {"questAreaId": 1, "questStageId": 2, "difficultyType": 1},
                        {"questAreaId": 1, "questStageId": 3, "difficultyType": 1}],
        "mQuestStageReward": [{"questStageRewardGroupId": 10, "rewardGroupId": 1},
                              {"questStageRewardGroupId": 20, "rewardGroupId": 2},
                              {"questStageRewardGroupId": 20, "rewardGroupId": 3},
                              {"questStageRewardGroupId": 30, "rewardGroupId": 3},
                              {"questStageRewardGroupId": 30, "rewardGroupId": 4}],
        "mQuestStageRewardGroup": [
            {"questAreaId": 1, "questStageId": 1, "difficultyType": 1, "questStageRewardGroupId": 20, "startDatetime": 200, "endDatetime": 9000000000},
            {"questAreaId": 1, "questStageId": 1, "difficultyType": 1, "questStageRewardGroupId": 10, "startDatetime": 100, "endDatetime": 9000000000},
            {"questAreaId": 1, "questStageId": 1, "difficultyType": 1, "questStageRewardGroupId": 10, "startDatetime": 300, "endDatetime": 400},
            {"questAreaId": 1, "questStageId": 2, "difficultyType": 1, "questStageRewardGroupId": 30, "startDatetime": 1, "endDatetime": 9000000000},
            {"questAreaId": 1, "questStageId": 3, "difficultyType": 1, "questStageRewardGroupId": 10, "endDatetime": 9000000000}],
        "mQuestStageFirstClearReward": [{"questAreaId": 1, "questStageId": 2, "difficultyType": 1, "rewardGroupId": 5}],
        "mCharacterAwaken": [{"itemId": 13}],
        "mQuestArea": [{"questAreaId": 1}]})");
    const auto paid = [&](int32_t stageId) {
        return column(data.findQuestStageRewards(data.findQuestStage(1, DifficultyType::NORMAL, stageId)), &Reward::giftId);
    };
    EXPECT_EQ(paid(1), vector<int32_t>({13, 12}));
    EXPECT_EQ(paid(2), vector<int32_t>({14, 13}));
    EXPECT_EQ(paid(3), vector<int32_t>());

    const QuestArea* const area = data.findQuestArea(1);
    EXPECT_EQ(column(data.findQuestAreaRewards(area, DifficultyType::NORMAL), &Reward::giftId), vector<int32_t>({13, 12, 14}));
    EXPECT_EQ(column(data.findQuestAreaAwakenRewards(area, DifficultyType::NORMAL), &Reward::giftId), vector<int32_t>({13}));
    EXPECT_TRUE(data.hasQuestAreaRuneReward(1, DifficultyType::NORMAL));
    EXPECT_FALSE(data.hasQuestAreaRuneReward(1, DifficultyType::HARD));
    EXPECT_TRUE(data.hasGemInTheQuestStageFirstClearReward(data.findQuestStage(1, DifficultyType::NORMAL, 1)));
}

TEST_F(QuestTablesTest, TheNewestCostInForceCounts) {
    const Data& data = build(R"({
        "mQuestStage": [{"questAreaId": 1, "questStageId": 1, "difficultyType": 1, "questEnergy": 10},
                        {"questAreaId": 1, "questStageId": 2, "difficultyType": 1, "questEnergy": 10}],
        "mChallengeQuestStage": [{"challengeQuestStageId": 5, "difficultyType": 1, "questEnergy": 10,
                                  "challengeQuestLayerOrder": 3, "challengeQuestInlayerStageOrder": 7}],
        "mQuestStageConsumeEnergy": [
            {"questAreaId": 1, "questStageId": 1, "difficultyType": 1, "questEnergy": 3, "startDatetime": 2000, "endDatetime": 9000000000},
            {"questAreaId": 1, "questStageId": 1, "difficultyType": 1, "questEnergy": 4, "startDatetime": 1000, "endDatetime": 9000000000},
            {"questAreaId": 1, "questStageId": 2, "difficultyType": 1, "questEnergy": 5, "startDatetime": 1000, "endDatetime": 2000}],
        "mChallengeQuestStageConsumeEnergy": [
            {"challengeQuestStageId": 5, "difficultyType": 1, "questEnergy": 6, "endDatetime": 9000000000}]})");
    EXPECT_EQ(data.findQuestStage(1, DifficultyType::NORMAL, 1)->getConsumeEnergy(), 3);
    EXPECT_EQ(data.findQuestStage(1, DifficultyType::NORMAL, 2)->getConsumeEnergy(), 10);
    EXPECT_EQ(data.getChallengeQuestStages()[0].getConsumeEnergy(), 6);
    EXPECT_EQ(data.getChallengeQuestStages()[0].getStageNumber(), 27);
}

TEST_F(QuestTablesTest, TheLastRestrictionThatFitsApplies) {
    const Data& data = build(R"({"mQuestBattleCharacterRestriction": [
        {"restrictionId": 1, "questAreaId": 5, "endDatetime": 9000000000},
        {"restrictionId": 2, "questAreaId": 5, "difficultyType": 1, "questStageId": 3, "endDatetime": 9000000000},
        {"restrictionId": 3, "questAreaId": 5, "endDatetime": 1000}]})");
    EXPECT_EQ(data.findQuestBattleCharacterRestriction(5, 1, 3)->restrictionId, 2);
    EXPECT_EQ(data.findQuestBattleCharacterRestriction(5, 1, 4)->restrictionId, 1);
    EXPECT_EQ(data.findQuestBattleCharacterRestriction(6, 1, 3), nullptr);
}

TEST_F(QuestTablesTest, ConditionsRestrictCharacters) {
    CharacterGroup group;
    group.characterGroupId = 1002;
    group.manFlag = true;
    Element element;
    element.elementType = Element::Type::BLUE;
    Character kind;
    kind.characterId = 101;
    kind.characterGroup = &group;
    kind.element = &element;
    user::BattleCharacter fighter, stranger;
    fighter.master = &kind;
    fighter.runeSlots[2] = std::make_shared<user::Rune>();

    const struct {
        int32_t type;
        const char* values;
        bool banned;
    } CONDITIONS[] = {
        {BattleCharacterRestrictionCondition::TYPE_MAN, "1", true},
        {BattleCharacterRestrictionCondition::TYPE_MAN, "0", false},
        {BattleCharacterRestrictionCondition::TYPE_ELEMENT, "1,2", true},
        {BattleCharacterRestrictionCondition::TYPE_STYLE, "1,2", false},
        {BattleCharacterRestrictionCondition::TYPE_CHARACTER_GROUP, "1002", true},
        {BattleCharacterRestrictionCondition::TYPE_CHARACTER, "101,102", true},
        {BattleCharacterRestrictionCondition::TYPE_CHARACTER, "102", false},
    };
    BattleCharacterRestrictionCondition condition;
    const auto restricts = [&](int32_t type, const char* values, bool permit, const user::BattleCharacter& character) {
        condition.restrictionConditionType = type;
        condition.conditionValues = values;
        condition.permitFlag = permit;
        return condition.checkBattleCharacter(&character);
    };
    for (const auto& [type, values, banned] : CONDITIONS) {
        EXPECT_EQ(restricts(type, values, false, fighter), banned) << type << ": " << values;
        EXPECT_EQ(restricts(type, values, true, fighter), !banned) << type << ": " << values;
    }
    // Runes: none allowed, or all of them asked for.
    constexpr int32_t RUNES = BattleCharacterRestrictionCondition::TYPE_RUNES;
    EXPECT_TRUE(restricts(RUNES, "", false, fighter));
    EXPECT_FALSE(restricts(RUNES, "", false, stranger));
    EXPECT_TRUE(restricts(RUNES, "", true, fighter));
    for (auto& slot : fighter.runeSlots) slot = std::make_shared<user::Rune>();
    EXPECT_FALSE(restricts(RUNES, "", true, fighter));
    EXPECT_TRUE(restricts(RUNES + 1, "", true, fighter));
}

}  // namespace talvek::parameter::master
