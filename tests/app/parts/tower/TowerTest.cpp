/*
 * Tests the rules of the tower and the screens built on them. TowerRulesTest writes small tables
 * by hand, lets Quest read them and checks floors, enemies, rewards and costs. TowerScreenTest
 * takes a quest from the sample rules instead and passes it to the battle, the map and the
 * ranking. In both, updateProgress has to follow any change of the player's progress, as the quest
 * takes its next floor from there.
 */
#include "app/parameter/Tower.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/tower/TowerBattle.h"
#include "app/parts/tower/TowerMap.h"
#include "app/parts/tower/TowerPopups.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"
#include "tests/app/parameter/master/Tables.h"

namespace talvek::parameter::tower {
namespace {

// A tower with one good floor, the twelfth, among rows that name no place or nobody.
class TowerRulesTest : public master::TablesTest {
protected:
    // Builds the tables, clears the given number of floors and returns the one running quest. The
    // count may exceed the number of floors, which is how the tests get past the top.
    std::unique_ptr<Quest> buildTower(int cleared) {
        // A floor is (layer - 1) * 10 + stage, so layer 2 with stage 2 is floor 12. The other
        // stages fail on layer 11, on stage 11 and on a difficulty without a quest. Waves 0 and
        // 2000000000 are out of range, character 404 does not exist, and the quest with id 9 ended
        // long ago.
        build(R"({
            "mBattleStatus": [{"battleStatusType": 1}],
            "mProduceTotalRank": [{"rank": 1, "minAssessmentPoint": -1}],
            "mStyle": [{"styleType": 1}],
            "mCharacter": [{"characterId": 1, "rarityType": 5, "styleType": 1}, {"characterId": 2, "rarityType": 1, "styleType": 1}],
            "mChallengeQuest": [{"challengeQuestId": 9, "difficultyType": 1, "endDatetime": 5},
                                {"challengeQuestId": 1, "difficultyType": 1, "endDatetime": 1700000000}],
            "mChallengeQuestStage": [
                {"difficultyType": 1, "challengeQuestLayerOrder": 2, "challengeQuestInlayerStageOrder": 2, "questEnergy": 7},
                {"difficultyType": 1, "challengeQuestLayerOrder": 11, "challengeQuestInlayerStageOrder": 1},
                {"difficultyType": 1, "challengeQuestLayerOrder": 1, "challengeQuestInlayerStageOrder": 11},
                {"difficultyType": 2, "challengeQuestLayerOrder": 1, "challengeQuestInlayerStageOrder": 1}],
            "mChallengeQuestLayerEnemy": [{"challengeQuestId": 1, "difficultyType": 1, "challengeQuestLayerOrder": 2},
                                          {"challengeQuestId": 1, "difficultyType": 1, "challengeQuestLayerOrder": 0}],
            "mChallengeQuestStageEnemyUnit": [{"challengeQuestInlayerStageOrder": 2, "wave": 2},
                                              {"challengeQuestInlayerStageOrder": 2, "wave": 0},
                                              {"challengeQuestInlayerStageOrder": 2, "wave": 2000000000}],
            "mChallengeQuestStageEnemyGroup": [{"characterId": 1}, {"characterId": 2}, {"characterId": 404}, {"characterId": 2}],
            "mChallengeQuestLayerStatus": [{"challengeQuestLayerOrder": 2, "battleStatusType": 1, "minValue": 100,
                                            "middleValue": 200, "middleLevel": 40, "maxValue": 300}],
            "mChallengeQuestStyleStatus": [{"rarityType": 5, "styleType": 1, "battleStatusType": 1, "coefficientValue": 2},
                                           {"rarityType": 5, "styleType": 1, "battleStatusType": 1, "coefficientValue": 3},
                                           {"rarityType": 5, "styleType": 1, "battleStatusType": 9, "coefficientValue": 5}],
            "mChallengeQuestStageReward": [{"questStageIdFrom": 1, "questStageIdTo": 10}, {"questStageIdFrom": 11, "questStageIdTo": 20},
                                           {"questStageIdFrom": 10, "questStageIdTo": 10}]})");
        auto quests = Quest::createRunning();
        EXPECT_EQ(quests.size(), 1u);
        for (int floor = 0; floor < cleared; ++floor) player().advanceQuestChallenge(quests.at(0)->master);
        // Runs after the floors are cleared, so that the next floor, the rewards and the costs
        // reflect them.
        quests.at(0)->updateProgress();
        // An element of a vector is not moved by itself on return, and a unique_ptr cannot be
        // copied.
        return std::move(quests.at(0));
    }
};

TEST_F(TowerRulesTest, RowsOutsideTheTowerAreLeftOut) {
    const auto quest = buildTower(0);
    for (const StageDef& def : quest->stages) {
        EXPECT_EQ(def.stage != nullptr, def.floor == 12) << def.floor;
        // The count is that of the highest valid wave, so floor 12 has two although no row
        // describes its first.
        EXPECT_EQ(def.waveCount, def.floor == 12 ? 2 : 0) << def.floor;
    }
    EXPECT_TRUE(quest->createEnemies(1).isEmpty());
}

TEST_F(TowerRulesTest, EnemiesHaveTheStatusOfTheirLayerTimesThatOfTheirStyle) {
    const Enemies enemies = buildTower(0)->createEnemies(12);
    // Four rows name enemies and the unknown 404 is dropped, which leaves three. The check has to
    // stop the test, as the lines below use the indices.
    ASSERT_EQ(enemies.waves.at(1).size(), 3u);
    // The layer gives 100 at the lowest level. Character 1 matches two style rows, which multiply:
    // 100 * 2 * 3 = 600. The row for status type 9 does not count. Character 2 matches none and
    // keeps 100.
    EXPECT_FLOAT_EQ(enemies.waves[1][0].character->hp, 600);
    EXPECT_FLOAT_EQ(enemies.waves[1][1].character->hp, 100);
    // Character 2 appears twice and character 1 once, so 2 comes first, and each is represented by
    // its first enemy.
    const std::vector<user::BattleCharacter*> commonestFirst{enemies.waves[1][1].character.get(),
                                                             enemies.waves[1][0].character.get()};
    EXPECT_EQ(enemies.getEnemyThumbnailTargets(), commonestFirst);
}

TEST_F(TowerRulesTest, ProgressOrdersTheRewardsAndMakesFloorsFree) {
    const auto quest = buildTower(10);
    std::vector<int> keys;
    for (const Reward& reward : quest->rewards) keys.push_back(reward.sortKey);
    // The keys are read in the order in which the quest keeps its rewards, which has to be
    // falling.
    EXPECT_EQ(keys, std::vector<int>({10, 1, -89}));
    EXPECT_EQ(quest->getStage(12).consumeEnergy, 7);
    const auto beyondTheTop = buildTower(500);
    // After 500 clears the next floor stops at 101, one above the top. Floor 12 cost 7 while it
    // was still ahead and is free once cleared.
    EXPECT_EQ(beyondTheTop->nextFloor, 101);
    EXPECT_EQ(beyondTheTop->getStage(12).consumeEnergy, 0);
}

class TowerScreenTest : public ScriptedScreenTest {
protected:
    void SetUp() override {
        ScriptedScreenTest::SetUp();
        // Takes the first row directly and not through createRunning, so these tests do not depend
        // on the quest still running.
        quest = std::make_unique<Quest>(&sampleRules().getChallengeQuests().front());
        quest->updateProgress();
    }
    parts::TowerMap* showMap() {
        auto* const map = parts::TowerMap::create();
        // The map joins the running scene before it is filled, and the scene then owns it; the
        // returned pointer is only for use within the test.
        Engine::getInstance()->runningScene()->addChild(map);
        map->showQuest(*quest, false);
        map->followScroll();
        return map;
    }

    std::unique_ptr<Quest> quest;
};

TEST_F(TowerScreenTest, OnlyTheLastWaveOfTheTopFloorIsPlain) {
    for (const int floor : {90, 100}) {
        const RefPtr<scene::BattleRecords::Argument> battle =
            parts::createTowerBattle(quest->master, quest->getStage(floor), quest->createEnemies(floor), {});
        ASSERT_EQ(battle->waveList.size(), 3u);
        EXPECT_EQ(battle->waveList[1].background, "3d/models/bg/bg_spc01/bg_spc01_wave02_01.c3b");
        EXPECT_EQ(battle->waveList[1].bgm, "sound/bgm/bgm_bt_quest_05");
        EXPECT_EQ(battle->waveList[2].bgm, "sound/bgm/bgm_bt_quest_06");
        // The loading steps run in the order of the battle. The second wave sets up the effects,
        // so that there is something for the last wave to remove.
        call(battle->waveList[1].onLoad);
        EXPECT_TRUE(battle->onEnemyCreated);
        call(battle->waveList[2].onLoad);
        // On floor 100 all three must be empty after the last wave; on floor 90 it is enough that
        // one is still set.
        EXPECT_EQ(battle->onEnemyCreated || battle->onCharacterCreated || battle->enemyShaderProgram2, floor != 100);
    }
}

TEST_F(TowerScreenTest, WithAllClearedTheMapShowsItsTopAndSkipsMembersOutsideIt) {
    quest->nextFloor = TOP_FLOOR + 1;
    parts::TowerMap* const map = showMap();
    const std::vector<FriendInfo> five(5, {100101, 1, 1, "friend"});
    // Only floor 100 lies on the map; -1, 0 and 101 must be skipped without harm. Of the five
    // friends there, three appear just as the number "+3".
    map->showFriends({{-1, five}, {0, five}, {100, five}, {101, five}});
    settle();
    EXPECT_TRUE(reads("100층"));
    EXPECT_TRUE(reads("+3"));
    EXPECT_FALSE(reads("90층"));
    // With every floor cleared there is no next one to mark.
    EXPECT_FALSE(find("_halo"));
}

TEST_F(TowerScreenTest, ARankedPlayerWithoutALeaderOpensNoProfile) {
    // The answer has to be ready before the popup opens and asks for it. The time is noon UTC on 1
    // January 2100, and only year and month are checked below, since the day can differ by time
    // zone.
    willAnswer(R"({"url": [{"un": "nobody", "rd": 4102488000}]})");
    auto* const ranking = make<parts::PopupTowerRanking>(*quest->master);
    ranking->open();
    ASSERT_TRUE(finish());
    press("touch");
    EXPECT_TRUE(reads("2100/01/"));
    // The touch must open nothing, so the ranking is still the topmost popup.
    EXPECT_EQ(topPopup(), ranking);
}

}  // namespace
}  // namespace talvek::parameter::tower
