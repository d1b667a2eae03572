/*
 * Checks how the player object tracks story missions, login bonuses and comics. The tests change
 * the shared player() and read the result back through its getters, with master rows built from
 * JSON where they are needed. Time matters in two places: the registration window of a mission
 * group, and the last look at a comic, which lives in local storage and not in the player.
 */
#include "tests/app/parameter/user/Player.h"

namespace talvek::parameter::user {

class MissionsTest : public PlayerTest {};

TEST_F(MissionsTest, AGroupIsDoneOneMissionAfterTheOther) {
    build(R"({
        "mStoryMission": [{"storyMissionGroupId": 1, "storyMissionId": 1}, {"storyMissionGroupId": 1, "storyMissionId": 2}],
        "mStoryMissionGroup": [
            {"storyMissionGroupId": 1, "displayId": 3, "userRegisterDatetimeFrom": 0, "userRegisterDatetimeTo": 99},
            {"storyMissionGroupId": 2, "displayId": 2, "userRegisterDatetimeFrom": 0, "userRegisterDatetimeTo": 100},
            {"storyMissionGroupId": 3, "displayId": 1, "userRegisterDatetimeFrom": 100, "userRegisterDatetimeTo": 200}]
    })");
    StoryMission* mission = player().getStoryMission(1);
    EXPECT_FALSE(mission->getLatestClearedStoryMission());
    EXPECT_EQ(mission->getCurrentStoryMission()->storyMissionId, 1);
    player().updateStoryMission(1, 2);
    EXPECT_TRUE(mission->updated);
    EXPECT_EQ(mission->getLatestClearedStoryMission()->storyMissionId, 2);
    // Groups 2 and 3 have no missions in the table and don't stand in the way.
    EXPECT_TRUE(player().isAllStoryMissionCleared());
    player().getStoryMission(2);
    // Group 1 sorts last with displayId 3 against 2, and the pointer taken before group 2 was
    // asked for must still be the stored one.
    EXPECT_EQ(player().getStoryMissionsSorted().back().get(), mission);

    // Both ends of a registration window count: 100 misses 0 to 99 but fits 0 to 100 and 100 to
    // 200. Groups 3 and 2 remain, ordered by displayId 1 and 2.
    player().registerDatetime = 100;
    std::vector<int> groups;
    for (const auto* group : player().getSortedActiveMasterStoryMissionGroups()) groups.push_back(group->storyMissionGroupId);
    EXPECT_EQ(groups, (std::vector<int>{3, 2}));
}

TEST_F(MissionsTest, LoginBonusesComeInTheirOrder) {
    // An empty answer still creates the loginBonus object, with no dailies in it.
    player().setLoginBonus({});
    ASSERT_TRUE(player().loginBonus);
    EXPECT_TRUE(player().loginBonus->dailies.empty());
    // The dailies are sorted by di, not kept as sent: lbi 8 with di 1 moves ahead of lbi 7 with di
    // 3.
    player().setLoginBonus(map(R"({"nlbl": [{"lbi": 7, "rdi": 5, "di": 3}, {"lbi": 8, "rdi": 6, "di": 1}],
                                   "clbl": [{"ci": 1, "lbi": 2, "di": 3}]})"));
    EXPECT_EQ(player().loginBonus->dailies[0].lbi, 8);
    EXPECT_EQ(player().loginBonus->dailies[1].rdi, 5);
    EXPECT_EQ(player().loginBonus->characters[0].lbi, 2);
}

TEST_F(MissionsTest, ComicsAreNewUntilThePlayerLooks) {
    build(R"({"mComic": [{"comicId": 1, "comicType": 1, "storyNo": 1, "startDatetime": 1599999000},
                         {"comicId": 2, "comicType": 1, "storyNo": 2, "startDatetime": 1600000100},
                         {"comicId": 3, "comicType": 2, "startDatetime": 1600000100}]})");
    // The player's comic points at the row in the tables, so the loop variable has to be a
    // reference.
    for (const master::Comic& comic : rules().getComics()) player().comics.push_back({&comic, false, false});
    const auto look = [](int64_t time) {
        LocalStorage::getInstance()->setDoubleForKey(Comic::KEY_LAST_READ_TIME_MAIN_COMIC, double(time));
    };
    EXPECT_TRUE(player().isReleasedNewComic());
    look(1599999000);
    EXPECT_TRUE(player().isReleasedNewComic()) << "in the very second";
    look(1599999001);
    EXPECT_FALSE(player().isReleasedNewComic());

    const Comic* first = player().findComic(1);
    // The next comic is found by storyNo within its comicType, started or not. Comic 3 is of
    // another type and does not follow comic 2.
    EXPECT_EQ(player().findNextComic(first), player().findComic(2));
    EXPECT_FALSE(player().findNextComic(player().findComic(2)));
    EXPECT_FALSE(player().isAllMainComicRewardReceived());
    // Comic 2 has not started, so the reward of comic 1 is enough for the main comics.
    player().receiveComicReward(first);
    EXPECT_TRUE(player().isAllMainComicRewardReceived());
    EXPECT_FALSE(player().isAllCharacterComicRewardReceived()) << "released or not";
}

}  // namespace talvek::parameter::user
