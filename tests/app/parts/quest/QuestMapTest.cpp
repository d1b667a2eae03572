/*
 * Tests the quest map: which areas are announced as new, which enemies and backgrounds a stage
 * has, and how the stage list and its cells behave. `infoOf` builds the data of an area at one
 * difficulty, and `clearStages` plays the player's progress forward without a battle. Progress
 * lives in the shared user data, which the fixture destroys after each test so that one test's
 * clears open nothing in the next.
 */
#include <gmock/gmock.h>

#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/quest/QuestAreaMap.h"
#include "app/parts/quest/QuestBattle.h"
#include "app/parts/quest/QuestStageList.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "lib/StringUtil.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"

using namespace talvek;
using namespace talvek::parts;
using parameter::DifficultyType;
using testing::ElementsAre;

namespace {

constexpr int MEADOW = 101, FOREST = 102, FESTIVAL_STREET = 400102;
constexpr auto NORMAL = DifficultyType::NORMAL, HARD = DifficultyType::HARD;

QuestAreaInfo infoOf(int areaId, DifficultyType difficulty) {
    QuestAreaInfo info;
    info.area = rules().findQuestArea(areaId);
    info.setDifficulty(difficulty);
    return info;
}

// Clears every stage of the area once at the given difficulty. The sample rules are loaded on the
// way.
void clearStages(int areaId, DifficultyType difficulty) {
    for (const auto* const stage : sampleRules().getQuestStageList(areaId, difficulty)) player().clearQuestStage(stage, 1);
}

// Builds a new map on each call, so the result depends on the stored progress and not on what an
// earlier map has shown.
std::vector<int> areasToAnnounce() {
    QuestAreaMap* const map = QuestAreaMap::create();
    map->initNormalArea();
    std::vector<int> ids;
    for (const auto& thumbnail : map->getReleaseThumbnails()) ids.push_back(thumbnail->area->questAreaId);
    return ids;
}

class QuestMapTest : public PartsTest {
protected:
    void TearDown() override {
        PartsTest::TearDown();
        parameter::user::Data::destroyInstance();
    }
};

TEST_F(QuestMapTest, ANewAreaIsAnnouncedOnceAndOnlyAfterTheNormalDifficulty) {
    sampleRules();
    parameter::QuestHelper::compareToldAreas();
    // The hard stages alone open nothing; the next area follows from the normal ones.
    clearStages(MEADOW, HARD);
    EXPECT_THAT(areasToAnnounce(), ElementsAre());
    clearStages(MEADOW, NORMAL);
    EXPECT_THAT(areasToAnnounce(), ElementsAre(FOREST));
    // Storing the area as the last one released is what ends its announcement. Building the map
    // again does not, by itself, count as having told it.
    parameter::QuestHelper::setLastReleasedAreaId(FOREST);
    EXPECT_THAT(areasToAnnounce(), ElementsAre());
    // Behind the last area lie only the entrances, which have none.
    clearStages(FOREST, NORMAL);
    EXPECT_THAT(areasToAnnounce(), ElementsAre());
}

TEST_F(QuestMapTest, AStageShowsItsBossOrItsThreeCommonestEnemies) {
    struct Case {
        // A digit for each enemy of the two groups; a boss has a letter, 'a' for character 1.
        std::string usual, additional;
        std::vector<int> shown;
    };
    // In the first case character 4 comes four times, 1 three times, 3 twice and 2 once, so 4, 1,
    // 3 are shown and 2 falls out. In the second the boss stands alone. In the third the boss
    // belongs to the additional group and is passed over, which leaves 2 and 1 by their number.
    for (const Case& each : {Case{"1112334444", "", {4, 1, 3}}, Case{"11b", "", {2}}, Case{"122", "c", {2, 1}}}) {
        std::string rows;
        for (const int group : {1, 2}) {
            // The remainder by 16 serves digits and letters alike: '1' is 49 and 'a' is 97, and
            // both give 1. Letters lie above the digits, so `enemy >= 'a'` marks the boss.
            for (const char enemy : group == 1 ? each.usual : each.additional)
                rows += format(R"(%s{"questEnemyGroupId": %d, "characterId": %d, "bossFlag": %s})", rows.empty() ? "" : ",",
                               group, enemy % 16, enemy >= 'a' ? "true" : "false");
        }
        const std::string tables =
            R"({"mQuestArea": [{"questAreaId": 7}], "mQuestStage": [{"questAreaId": 7, "difficultyType": 1, "questStageId": 1}],
            "mQuestStageEnemyGroup": [
                {"questAreaId": 7, "difficultyType": 1, "questStageId": 1, "wave": 1, "questEnemyGroupId": 1},
                {"questAreaId": 7, "difficultyType": 1, "questStageId": 1, "wave": 2, "questEnemyGroupId": 2, "additionalBossFlag": true}],
            "mQuestStageEnemy": [)" +
            rows + "]}";
        buildRules(tables.c_str());
        const QuestAreaInfo info = infoOf(7, NORMAL);
        std::vector<int> shown;
        for (const auto* const enemy : info.stages.at(0)->shownEnemies) shown.push_back(enemy->characterId);
        EXPECT_EQ(shown, each.shown) << each.usual;
    }
}

TEST_F(QuestMapTest, EveryWaveOfTheSampleHasItsBackground) {
    using Type = parameter::master::QuestArea::Type;
    for (const Type type : {Type::NORMAL, Type::EXTRA, Type::EVENT, Type::BOOST}) {
        // Each stage names its waves in a list split at commas, and the picture for every one of
        // them must exist as a file.
        for (const auto* const area : sampleRules().findQuestAreas(type)) {
            for (const auto* const stage : sampleRules().findQuestStagePtrList(area->questAreaId))
                for (const int wave : StringUtil::splitToInt(stage->waveIndices, ','))
                    EXPECT_PRED1(FileUtils::fileExists, area->getBgPath(wave, stage->bgNo));
        }
    }
}

TEST_F(QuestMapTest, AQuestDoesNotStartWithNobody) {
    bool hasFailed = false;
    QuestBattle* const quest = QuestBattle::create();
    quest->stage = sampleRules().findQuestStage(MEADOW, NORMAL, 1);
    quest->errorCallback = [&](int) { hasFailed = true; };
    // Starting without a party raises an assertion, so this object has to be in place before
    // `start`. The error callback must be called all the same.
    const ExpectedAssertion expected;
    quest->start();
    EXPECT_TRUE(hasFailed);
}

TEST_F(QuestMapTest, TheListKeepsItsCellsForAShorterDifficulty) {
    sampleRules();
    const QuestAreaInfo longer = infoOf(FOREST, HARD), shorter = infoOf(FOREST, NORMAL);
    SceneNode* const holder = SceneNode::create();
    holder->setContentSize({312, 300});
    stage.scene()->addChild(holder);
    QuestStageList* const list = QuestStageList::create(holder);
    list->refresh(longer);
    // The pointers are kept to show below that the shorter list takes over these very cells.
    const CellQuestStage *first = list->getCell(longer.stages.front()->stage), *last = list->getLastCell();

    list->refresh(shorter);
    EXPECT_EQ(list->getCell(shorter.stages.front()->stage), first);
    // The first cell now stands for another stage, so the old stage no longer leads to a button.
    EXPECT_EQ(list->getCellButton(longer.stages.front()->stage), nullptr);
    // The last cell is beyond the end of the shorter list. It is hidden, not removed, and
    // `getLastCell` goes on returning it.
    EXPECT_EQ(list->getLastCell(), last);
    EXPECT_FALSE(last->isVisible());
    holder->removeFromParent();
}

TEST_F(QuestMapTest, AnUnplayedStageOfAUsedUpDaySaysThatNoClearsAreLeft) {
    sampleRules();
    // The area before it, 400101, has to be cleared for this one to be playable.
    clearStages(FESTIVAL_STREET - 1, NORMAL);
    const QuestAreaInfo info = infoOf(FESTIVAL_STREET, NORMAL);
    CellQuestStage* const cell = CellQuestStage::create();
    cell->setPosition(0, 200);
    stage.scene()->addChild(cell);
    // The limit belongs to the area and not to the stage: every clear of the first stage uses up
    // one of the day's clears. Playability is checked before each clear, so the last allowed one
    // is included.
    for (int clears = 0; clears < info.area->dailyClearableCount; ++clears) {
        EXPECT_TRUE(info.stages[0]->isPlayable());
        player().clearQuestStage(info.stages[0]->stage, 1);
    }
    // The second stage has not been cleared, yet pressing it gives the message, because the area's
    // clears for the day are gone.
    cell->update(info.stages[1]);
    press("_titlebelt");
    EXPECT_TRUE(reads("남은 클리어 가능 횟수가 0입니다"));
}

}  // namespace
