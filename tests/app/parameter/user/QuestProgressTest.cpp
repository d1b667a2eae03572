/*
 * Checks how cleared quest stages change what the player may see and do: best times, limited
 * clears, opened areas and features, stories, event music and news. The tests clear stages through
 * player().clearQuestStage and then ask the player or QuestHelper. QuestHelper compares the
 * present state with notes of what was told or seen before, so the order of clears and comparisons
 * decides what counts as news. The clock is a second input, as the stories of an event depend on
 * its start and end.
 */
#include "app/parameter/QuestHelper.h"
#include "tests/app/parameter/user/Player.h"

namespace talvek::parameter::user {

// Area 1 has two normal stages and a hard one; area 2 opens after it. Areas 3 and 4 belong to an event, area 5 to another.
class QuestProgressTest : public PlayerTest {
protected:
    // Event 30 runs from 1600000100 to 1600000200, which is later than the time at which a test
    // starts. Area 5 has no stages, and its event 50 has no row in mEvent.
    void SetUp() override {
        PlayerTest::SetUp();
        build(R"({
            "mConfig": [{"configType": 109, "configValue": "1"}, {"configType": 115, "configValue": "2"},
                        {"configType": 131, "configValue": "0"}],
            "mGuildConfig": [{"configType": 1, "configValue": "2"}],
            "mQuestArea": [
                {"questAreaId": 1, "areaType": 1, "startDatetime": 0, "endDatetime": 9000000000},
                {"questAreaId": 2, "areaType": 1, "startDatetime": 0, "endDatetime": 9000000000, "dailyClearableCount": 5},
                {"questAreaId": 3, "areaType": 4, "eventId": 30, "startDatetime": 0, "endDatetime": 9000000000},
                {"questAreaId": 4, "areaType": 4, "eventId": 30, "startDatetime": 0, "endDatetime": 9000000000},
                {"questAreaId": 5, "areaType": 4, "eventId": 50, "startDatetime": 0, "endDatetime": 9000000000}],
            "mQuestAreaReleaseCondition": [{"questAreaId": 1, "releaseConditionType": 1},
                {"questAreaId": 2, "releaseConditionType": 2, "conditionValues": "1"}],
            "mQuestStage": [
                {"questAreaId": 1, "questStageId": 1, "difficultyType": 1, "beforeNovelTitle": "a", "clearableCount": 3},
                {"questAreaId": 1, "questStageId": 2, "difficultyType": 1, "beforeNovelTitle": "b", "afterNovelTitle": "c"},
                {"questAreaId": 1, "questStageId": 1, "difficultyType": 2},
                {"questAreaId": 2, "questStageId": 1, "difficultyType": 1},
                {"questAreaId": 3, "questStageId": 1, "difficultyType": 1, "afterNovelTitle": "d"},
                {"questAreaId": 3, "questStageId": 1, "difficultyType": 2, "afterNovelTitle": "d"},
                {"questAreaId": 4, "questStageId": 1, "difficultyType": 1}],
            "mEvent": [{"eventId": 30, "eventType": 4, "eventStartDatetime": 1600000100, "eventEndDatetime": 1600000200}],
            "mThemeEvent": [{"eventId": 30, "bgmPath": "quiet"}],
            "mThemeEventChangeBgm": [{"eventId": 30, "questAreaId": 3, "questStageId": 1, "difficultyType": 1,
                                      "bgmPath": "loud"}]
        })");
    }
    static const master::QuestArea* area(int id) { return rules().findQuestArea(id); }
    // The arguments are in another order than those of findQuestStage, and the difficulty can be
    // left out for a normal stage.
    static const master::QuestStage* stage(int area, int id, DifficultyType difficulty = DifficultyType::NORMAL) {
        return rules().findQuestStage(area, difficulty, id);
    }
    static void goTo(int64_t time) { UnixTime::getInstance()->initWithUnixTime(time); }
    // Reduces a story to its stage and the number of its part, which is 2 for the novel before the
    // battle and 3 for the one after.
    static std::vector<std::pair<int, int>> parts(const std::vector<QuestProgress::Story>& stories) {
        std::vector<std::pair<int, int>> parts;
        for (const auto& story : stories) parts.emplace_back(story->first->stageId, int(story->second));
        return parts;
    }
};

TEST_F(QuestProgressTest, KeepsTheBestTime) {
    // The result tells whether the time is a new best: the first clear is one, 60 after 50 is not,
    // and 40 is.
    EXPECT_TRUE(player().clearQuestStage(stage(1, 1), 50));
    EXPECT_FALSE(player().clearQuestStage(stage(1, 1), 60));
    EXPECT_TRUE(player().clearQuestStage(stage(1, 1), 40));
    EXPECT_EQ(player().findQuestStage(stage(1, 1))->clearTime, 40);
}

// However the clear came to the device: by its answer, or with a later download.
TEST_F(QuestProgressTest, AClearedAreaIsNewsUntilItHasBeenTold) {
    // The first comparison on a device takes the present state as told. It has to run before the
    // clears, or they would count as old.
    QuestHelper::compareToldAreas();
    player().clearQuestStage(stage(3, 1), 1);
    player().clearQuestStage(stage(1, 1), 1);
    // The hard stage doesn't stand in for normal stage 2, so area 1 is not cleared yet.
    player().clearQuestStage(stage(1, 1, DifficultyType::HARD), 1);
    EXPECT_FALSE(player().findFirstTimeClearNormalArea()) << "an event's, and a part of one";
    player().clearQuestStage(stage(1, 2), 1);
    player().clearQuestStage(stage(2, 1), 1);
    // However often an area is noticed, it must be queued once, or the check after the loop would
    // still find one.
    QuestHelper::compareToldAreas();
    for (const int id : {1, 2}) {
        // Finding leaves the entry in place and the reset drops it, which lets area 2 come up
        // after area 1.
        EXPECT_EQ(player().findFirstTimeClearNormalArea(), area(id));
        player().resetFirstTimeClearNormalStage();
    }
    EXPECT_FALSE(player().findFirstTimeClearNormalArea());
}

TEST_F(QuestProgressTest, OnADeviceWithoutNotesNothingOldIsNews) {
    goTo(1600000150);
    // These clears come before the first comparison, so they are noted as told.
    for (const auto* const cleared : {stage(1, 1), stage(1, 2), stage(2, 1)}) player().clearQuestStage(cleared, 1);
    QuestHelper::compareToldAreas();
    EXPECT_FALSE(player().findFirstTimeClearNormalArea());
    // The comparison also notes what is open: area 2 through the cleared area 1, and the event
    // areas 3 to 5, which have no release condition.
    EXPECT_EQ(QuestHelper::getLastReleasedAreaId(), 2);
    EXPECT_EQ(QuestHelper::getLastReleasedEventAreaIds(), (std::vector<int>{3, 4, 5}));
}

TEST_F(QuestProgressTest, CountsClearsOfWhatIsLimited) {
    // Stage 1 has a clearableCount of 3, so the checks before the first, second and third clear
    // still find one left.
    for (int i = 0; i < 3; ++i) {
        EXPECT_FALSE(player().isQuestClearableCountZero(stage(1, 1)));
        player().clearQuestStage(stage(1, 1), 1);
    }
    EXPECT_TRUE(player().isQuestClearableCountZero(stage(1, 1)));
    player().resetDailyQuestStageClearCount();
    EXPECT_FALSE(player().isQuestClearableCountZero(stage(1, 1)));

    // Neither stage 2 nor area 1 as a whole has a limit, so no count is stored.
    player().clearQuestStage(stage(1, 2), 1);
    EXPECT_FALSE(player().findQuestStageClearCount(stage(1, 2)));
    // Area 2 allows 5 clears, so its stage is counted although it has no limit of its own. One of
    // 5 leaves it open.
    player().clearQuestStage(stage(2, 1), 1);
    EXPECT_EQ(player().getNumberOfQuestAreaClearCount(2), 1) << "the area is limited";
    EXPECT_FALSE(player().isQuestClearableCountZero(stage(2, 1)));
}

TEST_F(QuestProgressTest, ClearedAreasOpenFeaturesAndQuests) {
    // One normal stage opens the next one, but the hard stage, area 2 and Pvp wait for both.
    player().clearQuestStage(stage(1, 1), 1);
    EXPECT_TRUE(QuestHelper::isQuestStageReleased(stage(1, 2)));
    EXPECT_FALSE(QuestHelper::isQuestAreaReleased(area(1), DifficultyType::HARD));
    EXPECT_FALSE(QuestHelper::isQuestAreaReleased(area(2)));
    EXPECT_FALSE(player().isReleasedPvp());
    player().clearQuestStage(stage(1, 2), 1);
    EXPECT_TRUE(QuestHelper::isQuestAreaReleased(area(1), DifficultyType::HARD));
    EXPECT_TRUE(QuestHelper::isQuestAreaReleased(area(2)));
    EXPECT_TRUE(player().isReleasedPvp());

    EXPECT_FALSE(release_condition::rune());
    EXPECT_FALSE(release_condition::questChallenge()) << "not offered";
    EXPECT_FALSE(player().isReleasedGuild());
    UserTutorial tutorial;
    // With this status the guild opens without a further clear.
    tutorial.guildTutorialStatusType = 2;
    player().setUserTutorial(&tutorial);
    EXPECT_TRUE(player().isReleasedGuild());
    // Hands the player the object it already holds. Storing it must not wipe the old state first,
    // or the status of 2 would be lost.
    player().setUserTutorial(player().getUserTutorial(0));
    EXPECT_EQ(player().getUserTutorial(0)->guildTutorialStatusType, 2);
}

TEST_F(QuestProgressTest, StoriesOfClearedStagesCanBeReadAgain) {
    // Stage 2 is cleared before stage 1, and its two parts come first in the list. Stage 1 has no
    // novel after the battle and gives one part.
    player().clearQuestStage(stage(1, 2), 1);
    player().clearQuestStage(stage(1, 1), 1);
    EXPECT_EQ(parts(player().findReleasedStories(area(1))), (std::vector<std::pair<int, int>>{{2, 2}, {2, 3}, {1, 2}}));
    // Area 2 is open by now, but it has neither a cleared stage nor a novel.
    EXPECT_EQ(player().findStoryReleasedNormalQuestAreas(), std::vector<const master::QuestArea*>{area(1)});
}

TEST_F(QuestProgressTest, AnEventsStoriesAreForAllOnceItIsOver) {
    // A clear before the start of the event doesn't open its stories yet.
    player().clearQuestStage(stage(3, 1), 1);
    using Areas = std::vector<const master::QuestArea*>;
    EXPECT_EQ(player().findStoryReleasedEventQuestAreas(30), Areas{}) << "before";
    EXPECT_TRUE(player().findReleasedStories(area(3)).empty());
    // While the event runs, clears count: area 3 appears with the one story of its normal stage,
    // and area 4 is left out.
    goTo(1600000150);
    EXPECT_EQ(player().findStoryReleasedEventQuestAreas(30), Areas{area(3)});
    EXPECT_EQ(player().findReleasedStories(area(3)).size(), 1u);
    // One second after the end, clears no longer matter. Area 4 is listed without one, and the
    // hard stage of area 3 adds the second story.
    goTo(1600000201);
    EXPECT_EQ(player().findStoryReleasedEventQuestAreas(30), (Areas{area(3), area(4)}));
    EXPECT_EQ(player().findReleasedStories(area(3)).size(), 2u);

    player().readPrologueStory(30);
    // The normal stage is read here, and the hard one with the same number answers as readable.
    // The last check asks for the part before the battle, for which the stage has no novel.
    player().readStory(stage(3, 1), NovelPartType::AFTER_BATTLE);
    EXPECT_TRUE(player().isReadThemeEventPrologue(30));
    EXPECT_TRUE(player().isReadableThemeEventNovel(stage(3, 1, DifficultyType::HARD), NovelPartType::AFTER_BATTLE));
    EXPECT_FALSE(player().isReadableThemeEventNovel(stage(3, 1), NovelPartType::BEFORE_BATTLE));
}

TEST_F(QuestProgressTest, TheMusicOfAnEventFollowsItsQuests) {
    const std::string quiet = player().getThemeEventBgmPath(30);
    // Area 4 has no music of its own, while area 3 changes it to loud. The higher area decides and
    // not the latest clear, so the path stays.
    player().clearQuestStage(stage(4, 1), 1);
    player().clearQuestStage(stage(3, 1), 1);
    EXPECT_EQ(player().getThemeEventBgmPath(30), quiet) << "a later area decides";
    // The first entry is the clear of area 4. Without it area 3 decides.
    player().questStages.erase(player().questStages.begin());
    EXPECT_EQ(player().getThemeEventBgmPath(30), "loud");
}

TEST_F(QuestProgressTest, AwakeningRewardsAreNewUntilSeen) {
    // The text stops inside the last array, so a build can close it as it is or add one more row
    // first. Reward 1 gives item 1, which mCharacterAwaken lists; reward 3 is no item.
    const std::string rules = R"({
        "mItem": [{"itemId": 1}, {"itemId": 2}], "mCharacterAwaken": [{"itemId": 1}, {"itemId": 2}],
        "mReward": [{"rewardGroupId": 1, "giftType": 1, "giftId": 1}, {"rewardGroupId": 2, "giftType": 1, "giftId": 2},
                    {"rewardGroupId": 3, "giftType": 7}],
        "mQuestArea": [{"questAreaId": 1, "areaType": 2, "startDatetime": 0, "endDatetime": 9000000000}],
        "mQuestStage": [{"questAreaId": 1, "questStageId": 1, "difficultyType": 1}],
        "mQuestStageRewardGroup": [{"questAreaId": 1, "questStageId": 1, "difficultyType": 1, "questStageRewardGroupId": 1,
                                    "startDatetime": 1, "endDatetime": 9000000000}],
        "mQuestStageReward": [{"questStageRewardGroupId": 1, "rewardGroupId": 1},
                              {"questStageRewardGroupId": 1, "rewardGroupId": 3})";
    build((rules + "]}").c_str());
    EXPECT_TRUE(QuestHelper::isQuestRewardAwakenNewByType(master::QuestArea::Type::EXTRA));
    QuestHelper::updateQuestAwakenRewardNew(area(1));
    EXPECT_FALSE(QuestHelper::isQuestRewardAwakenNew(area(1)));
    // Reward 2 adds item 2, which was not there when the area was noted as seen. A single mark for
    // the area would not be enough to make it new again.
    build((rules + R"(, {"questStageRewardGroupId": 1, "rewardGroupId": 2}]})").c_str());
    EXPECT_TRUE(QuestHelper::isQuestRewardAwakenNew(area(1)));
}

TEST_F(QuestProgressTest, OpenedAreasAreRememberedForOneEvent) {
    // Areas 3 and 4 belong to event 30, so the second call adds to the first, and an empty list
    // changes nothing.
    QuestHelper::setLastReleasedEventAreaIds({3});
    QuestHelper::setLastReleasedEventAreaIds({4});
    QuestHelper::setLastReleasedEventAreaIds({});
    EXPECT_EQ(QuestHelper::getLastReleasedEventAreaIds(), (std::vector<int>{3, 4}));
    // Area 5 belongs to event 50, and its note replaces those of event 30.
    QuestHelper::setLastReleasedEventAreaIds({5});
    EXPECT_EQ(QuestHelper::getLastReleasedEventAreaIds(), std::vector<int>{5});
}

// The next season begins anew.
TEST_F(QuestProgressTest, AnEventsAreaThatIsLockedAgainWillBeNews) {
    // Unlike in SetUp, area 4 opens through a clear of area 3 here.
    build(R"({"mQuestArea": [{"questAreaId": 3, "areaType": 4, "eventId": 30, "startDatetime": 0, "endDatetime": 9000000000},
                             {"questAreaId": 4, "areaType": 4, "eventId": 30, "startDatetime": 0, "endDatetime": 9000000000}],
              "mQuestAreaReleaseCondition": [{"questAreaId": 4, "releaseConditionType": 2, "conditionValues": "3"}],
              "mQuestStage": [{"questAreaId": 3, "questStageId": 1, "difficultyType": 1}]})");
    player().clearQuestStage(stage(3, 1), 1);
    QuestHelper::compareToldAreas();
    EXPECT_EQ(QuestHelper::getLastReleasedEventAreaIds(), (std::vector<int>{3, 4}));
    player().questStages.clear();
    // Area 4 is locked without the clear, so the comparison has to take it out of the notes. If it
    // could add but not remove, {3, 4} would stay and the area would be no news when it opens
    // again.
    QuestHelper::compareToldAreas();
    EXPECT_EQ(QuestHelper::getLastReleasedEventAreaIds(), std::vector<int>{3});
}

}  // namespace talvek::parameter::user
