/*
 * Registers samples of the quest popups and tests them: announcements of what a cleared area
 * opens, lists of drops, and usage rankings of characters and skills. The popup tests open a
 * popup, press or answer it and read what is on the stage. The drop test asks `quest_drops`
 * directly, with tables made for it. The ranking lists request data by floor through a callback;
 * the tests hand the data in with `setData` at a time of their choosing, while the tower tests go
 * through a scripted server.
 */
#include <gmock/gmock.h>

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/common/TabFriend.h"
#include "app/parts/quest/BoostQuestNotices.h"
#include "app/parts/quest/FunctionReleasePopups.h"
#include "app/parts/quest/PopupQuestExtraAreaSelect.h"
#include "app/parts/quest/drop/DropCells.h"
#include "app/parts/quest/drop/ExtraAreaRewardPopups.h"
#include "app/parts/quest/drop/PopupQuestRewardInformation.h"
#include "app/parts/quest/ranking/UsageRanking.h"
#include "app/parts/quest/ranking/UsageRankingList.h"
#include "app/parts/thumbnail/ThumbnailCharacterAwakening.h"
#include "app/parts/thumbnail/ThumbnailRune.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "engine/widget/ControlSlider.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"
#include "tests/app/parts/quest/ToldItem.h"

using namespace talvek;
using namespace talvek::parts;
using parameter::DifficultyType;
using parameter::master::QuestArea;
using parameter::master::QuestStageID;
using testing::ElementsAre;
using Units = std::vector<UsageRankingList::Unit>;

namespace {

constexpr int MEADOW = 101, FOREST = 102, VOLCANO = 201, FESTIVAL = 400102, MINE = 501;
constexpr int STRENGTH_BALL = 1050001, FRAGMENT = 1170201;
constexpr auto NORMAL = DifficultyType::NORMAL, HARD = DifficultyType::HARD;

const QuestArea* area(int id) { return sampleRules().findQuestArea(id); }

// Treats a floor as a stage of the volcano area; the difficulty keeps the value that the
// constructor gives it.
QuestStageID floorOf(int number) {
    QuestStageID floor;
    floor.questAreaId = VOLCANO;
    floor.stageId = uint16_t(number);
    return floor;
}

// Gives the floors from 5 up to `last`, four of them by default. The last member counts from 1, so
// floor 5 gets 1 and floor 8 gets 4. With `last` below 5 the result is empty.
Units floors(int last = 8) {
    Units units;
    for (int number = 5; number <= last; ++number)
        units.push_back({{}, floorOf(number), format("2d/quest/skillranking/skillrank_tab_text_%d.png", number), number - 4});
    return units;
}

// The first entry has `topRate`, the second half of it, and so on.
std::vector<UsageRank> ranks(int count, float topRate, bool ofSkills = false) {
    std::vector<UsageRank> rankings;
    for (int rank = 1; rank <= count; ++rank) {
        // Seven characters take turns: rank 1 gives 100101, rank 7 gives 100701 and rank 8 starts
        // again with 100101. For skills a 1 is appended to the character's id, as in 1001011.
        const int characterId = 100001 + 100 * (1 + (rank - 1) % 7);
        rankings.push_back({topRate / float(rank), ofSkills ? characterId * 10 + 1 : characterId, rank});
    }
    return rankings;
}

// --- Samples.

SceneNode* sampleRanking(PopupRanking::Type type) {
    sampleRules();
    const auto fetch = [](bool ofSkills) {
        // Answers from within the request itself, so the sample is filled without a server.
        return [=](UsageRankingList* list, const QuestStageID& floor) { list->setData(floor, ranks(12, 82.4f, ofSkills)); };
    };
    auto* const popup = PopupRanking::create(
        type, [=] { return CharaRankingListContainer::create(floors(), fetch(false)); },
        [=] { return SkillRankingListContainer::create(floors(), fetch(true)); });
    popup->setTitle("공략 정보 [그라움의 화산굴]");
    return popup;
}

// Opens the popup on the tab of the fragments.
SceneNode* withFragments(TabbedDropPopup* popup) {
    popup->changeType(TabbedDropPopup::Type::Awaken);
    return popup;
}

SceneNode* announcement(int clearedArea, size_t place) {
    // `place` counts in the order in which the popups are announced, so a popup added in front
    // shifts those behind it. The meadow is followed by the forest; with any other area no
    // released area is passed. An index past the end throws.
    return createFunctionReleasePopups(area(clearedArea), clearedArea == MEADOW ? area(FOREST) : nullptr).at(place);
}

// The names are labels for the samples. Where a popup takes no area, as with the choice of extra
// areas, a comma expression loads the sample rules before the popup is created.
const Sample SAMPLES[] = {
    {"PopupItemInfo", [] { return PopupItemInfo::createWithParam(sampleRules().findItemById(STRENGTH_BALL)); }},
    {"PopupItemInfo, fragment", [] { return PopupItemInfo::createWithParam(sampleRules().findItemById(FRAGMENT)); }},
    {"PopupQuestNormalAreaReward", [] { return PopupQuestNormalAreaReward::create(area(FOREST), HARD); }},
    {"PopupQuestNormalAreaReward, fragments",
     [] { return withFragments(PopupQuestNormalAreaReward::create(area(FOREST), HARD)); }},
    {"PopupQuestNormalAreaRewardRune", [] { return PopupQuestNormalAreaRewardRune::create(area(FOREST), HARD); }},
    {"PopupQuestNormalAreaRewardRune, five stages", [] { return PopupQuestNormalAreaRewardRune::create(area(FOREST), NORMAL); }},
    {"PopupQuestEventRuneReward", [] { return PopupQuestEventRuneReward::create(area(FESTIVAL)); }},
    {"PopupQuestExtraAreaRewardList", [] { return PopupQuestRewardInformation::create(area(VOLCANO), NORMAL); }},
    {"PopupQuestExtraAreaReward", [] { return PopupQuestExtraAreaReward::create(area(VOLCANO)); }},
    {"PopupQuestExtraAreaSelect", [] { return sampleRules(), PopupQuestExtraAreaSelect::create(); }},
    {"PopupQuestRanking, areas", [] { return sampleRules(), createRankingFrame(SkillRankingTopContainer::create()); }},
    {"PopupQuestRanking, characters", [] { return sampleRanking(PopupRanking::Type::Character); }},
    {"PopupQuestRanking, skills", [] { return sampleRanking(PopupRanking::Type::Skill); }},
    {"PopupQuestRelease, area", [] { return announcement(MEADOW, 0); }},
    {"PopupQuestRelease, rival", [] { return announcement(FOREST, 0); }},
    {"PopupQuestRelease, arena", [] { return announcement(MEADOW, 1); }},
    {"PopupQuestRelease, mine", [] { return announcement(MEADOW, 3); }},
    {"PopupQuestRelease, tower", [] { return announcement(FOREST, 3); }},
    {"PopupQuestRelease, runes", [] { return announcement(FOREST, 4); }},
    {"PopupQuestRelease, extra areas", [] { return announcement(FOREST, 5); }},
    {"BannerBoostQuest", [] { return BannerBoostQuest::create(); }},
    {"BoostQuestCaution", [] { return BoostQuestCaution::create(); }},
};

// --- What a cleared area opens.

using QuestPopupsTest = PartsTest;

TEST_F(QuestPopupsTest, WhatAnAreaOpensIsAnnouncedInOrder) {
    // Goes through the whole chain and collects the titles. Each popup is answered with the centre
    // button until none is left or the one that offers the way to the mission page appears.
    const auto titles = [this](const QuestArea* cleared, const QuestArea* released) {
        bool isOver = false;
        std::vector<std::string> seen;
        stage.scene()->addChild(createFunctionReleasePopupGroup(cleared, released, [&] { isOver = true; }));
        for (settle(); topPopup() && !reads("미션 페이지로"); settle()) {
            seen.push_back(topPopup()->getTitle());
            answer(ButtonType::Center);
        }
        if (PopupFrame* const last = topPopup()) {
            seen.push_back(last->getTitle());
            // This popup is closed instead of answered, so that the test does not follow its
            // button to another page. The group must report its end on this way too.
            last->close();
            settle();
        }
        EXPECT_TRUE(isOver);
        return seen;
    };
    EXPECT_THAT(titles(area(MEADOW), area(FOREST)),
                ElementsAre("에어리어 해방", "투기장 해방", "길드 해방", "강화옥 퀘스트 해방"));
    EXPECT_THAT(titles(area(FOREST), nullptr), ElementsAre("실력 테스트 해방", "황천 해방", "잔경의 신전 해방", "잔경의 신전 이란",
                                                           "곡옥 기능해방", "황천과 곡옥", "곡옥 스토리 미션 해방"));
    // The mine opens nothing, yet the callback still has to be called, as `titles` checks.
    EXPECT_THAT(titles(area(MINE), nullptr), ElementsAre());
    // Created only here, so it covers just the last call, where no cleared area is given. That
    // raises an assertion, shows nothing and still ends the group.
    const ExpectedAssertion expected;
    EXPECT_THAT(titles(nullptr, area(FOREST)), ElementsAre());
}

TEST_F(QuestPopupsTest, ARivalWithoutALeaderIsNotAnnounced) {
    buildRules(R"({"mQuestArea": [{"questAreaId": 7}], "mPvpEnemyGroup": [{"pvpEnemyGroupId": 1}],
                   "mPvpEnemyGroupCondition": [{"pvpEnemyGroupId": 1, "pvpEnemyStrength": 1, "conditionQuestAreaId": 7}]})");
    // The area is named as the condition of an enemy group, but the tables give that group no
    // leader. The popup is left out and exactly one assertion is raised.
    const ExpectedAssertion expected;
    EXPECT_TRUE(createFunctionReleasePopups(rules().findQuestArea(7), nullptr).empty());
    EXPECT_EQ(expected.count(), 1);
}

TEST_F(QuestPopupsTest, TheMinesBannerTurnsGreyWithoutClears) {
    appData()._boostQuestClearableCount = 3;
    auto* const banner = BannerBoostQuest::create();
    auto* const label = banner->layout()->getVariableAs<Label*>("_clearableNumLabel2");
    EXPECT_EQ(label->getString(), "3회");
    EXPECT_EQ(label->getTextColor(), Color4B::YELLOW);
    appData()._boostQuestClearableCount = 0;
    // The banner takes over the new count when `setView` is called, so the same label can be read
    // again.
    banner->setView();
    EXPECT_EQ(label->getString(), "0회");
    EXPECT_EQ(label->getTextColor(), Color4B::GRAY);
}

// --- Drops.

TEST_F(QuestPopupsTest, DropsAreListedAsEachPopupWantsThem) {
    // Stage 1 pays the groups 2, 1, 3 and 5; stage 2 the groups 1, 4, 5 and 6. Rune 999 is unknown.
    buildRules(R"({
        "mQuestStage": [{"questAreaId": 7, "difficultyType": 1, "questStageId": 1}, {"questAreaId": 7, "difficultyType": 1, "questStageId": 2}],
        "mQuestStageRewardGroup": [
            {"questAreaId": 7, "difficultyType": 1, "questStageId": 1, "questStageRewardGroupId": 1, "startDatetime": 1, "endDatetime": 4000000000},
            {"questAreaId": 7, "difficultyType": 1, "questStageId": 2, "questStageRewardGroupId": 2, "startDatetime": 1, "endDatetime": 4000000000}],
        "mQuestStageReward": [
            {"questStageRewardGroupId": 1, "rewardGroupId": 2}, {"questStageRewardGroupId": 1, "rewardGroupId": 1},
            {"questStageRewardGroupId": 1, "rewardGroupId": 3}, {"questStageRewardGroupId": 1, "rewardGroupId": 5},
            {"questStageRewardGroupId": 2, "rewardGroupId": 1}, {"questStageRewardGroupId": 2, "rewardGroupId": 4},
            {"questStageRewardGroupId": 2, "rewardGroupId": 5}, {"questStageRewardGroupId": 2, "rewardGroupId": 6}],
        "mReward": [
            {"rewardGroupId": 1, "giftType": 1, "giftId": 11}, {"rewardGroupId": 1, "giftType": 7, "giftId": 12},
            {"rewardGroupId": 2, "giftType": 1, "giftId": 13}, {"rewardGroupId": 3, "giftType": 12, "giftId": 305},
            {"rewardGroupId": 4, "giftType": 12, "giftId": 205}, {"rewardGroupId": 4, "giftType": 12, "giftId": 201},
            {"rewardGroupId": 5, "giftType": 1, "giftId": 14}, {"rewardGroupId": 6, "giftType": 12, "giftId": 999}],
        "mItem": [{"itemId": 11}, {"itemId": 12}, {"itemId": 13}, {"itemId": 14}], "mCharacterAwaken": [{"itemId": 14}],
        "mRuneImagePath": [{"runeType": 1}, {"runeType": 5}],
        "mRune": [{"runeId": 305, "runeType": 5, "rarityType": 3}, {"runeId": 205, "runeType": 5, "rarityType": 2},
                  {"runeId": 201, "runeType": 1, "rarityType": 2}]})");
    using testing::Field;
    const auto gift = [](int id) { return Field(&parameter::master::Reward::giftId, id); };
    const auto rune = [](int id) { return Field(&parameter::master::Rune::runeId, id); };

    const auto normal = quest_drops::findNormal(7, NORMAL);
    // Sorted by gift id. Group 1 is paid by both stages and its gifts are still listed once. Gift
    // 14 is in the awakening table, so it counts as a fragment and not as an item, and it too is
    // merged to one.
    EXPECT_THAT(normal.items, ElementsAre(gift(11), gift(12), gift(13)));
    EXPECT_EQ(normal.fragments.size(), 1u);
    EXPECT_TRUE(normal.hasRunes);

    const auto slots = quest_drops::findRuneSlots(7, NORMAL);
    // Neither gift 12, which has giftType 7, nor the fragment 14 is among the items here. The
    // order is left open.
    EXPECT_THAT(slots.items, testing::UnorderedElementsAre(gift(11), gift(13)));
    EXPECT_EQ(slots.runeOfStage.at(1)->runeId, 305);
    // Stage 2 offers the runes 205 and 201, both of rarity 2, so the check names the rarity and
    // leaves open which of them is taken. The unknown rune 999 of the same stage must not disturb
    // this.
    EXPECT_EQ(slots.runeOfStage.at(2)->rarityType, 2);

    const auto event = quest_drops::findEvent(7);
    // For an event the fragment 14 stands among the items instead of in a list of its own.
    EXPECT_THAT(event.items, ElementsAre(gift(11), gift(13), gift(14)));
    // One rune for each runeType, in the order of the types: 201 for type 1 and 305 for type 5.
    // Rune 205 is of type 5 as well, but of a lower rarity than 305.
    EXPECT_THAT(event.runes, ElementsAre(rune(201), rune(305)));

    const auto extra = quest_drops::findExtra(7);
    // Here the fragment is not merged: both stages pay group 5, so it counts twice.
    EXPECT_EQ(extra.fragments.size(), 2u);
    // Both stages fall into the first band, whose known runes have the rarities 3, 2 and 2. The
    // second band has no runes and therefore no range at all.
    EXPECT_EQ(extra.bands[0].rarities->lowest, 2);
    EXPECT_EQ(extra.bands[0].rarities->highest, 3);
    EXPECT_FALSE(extra.bands[1].rarities);
}

TEST_F(QuestPopupsTest, RunesAreToldOfOnceTheyAreOpen) {
    const auto create = [](int id) { return PopupQuestRewardInformation::create(area(id), NORMAL); };
    // Before the forest has been cleared, all three areas get the popup without runes.
    for (const int id : {FOREST, FESTIVAL, MINE}) EXPECT_TRUE(dynamic_cast<PopupQuestNormalAreaReward*>(create(id))) << id;
    // Clearing the forest's normal stages also changes the popup of the festival, which shows that
    // the runes open for the player and not for one area. The mine keeps its plain popup.
    for (const auto* cleared : sampleRules().findQuestStagePtrList(FOREST, NORMAL)) player().clearQuestStage(cleared, 60);
    EXPECT_TRUE(dynamic_cast<PopupQuestNormalAreaRewardRune*>(create(FOREST)));
    EXPECT_TRUE(dynamic_cast<PopupQuestEventRuneReward*>(create(FESTIVAL)));
    EXPECT_TRUE(dynamic_cast<PopupQuestNormalAreaReward*>(create(MINE)));
}

TEST_F(QuestPopupsTest, OnlyStagesOfTheAreaHaveAPlaceForTheirRune) {
    // Opens the popup, counts the rune thumbnails on the stage and closes it again, so that the
    // second count does not include the first popup.
    const auto places = [this](DifficultyType difficulty) {
        PopupQuestNormalAreaRewardRune::create(area(FOREST), difficulty)->open();
        settle();
        const size_t count = findAll<ThumbnailRune>().size();
        answer(ButtonType::Close);
        return count;
    };
    EXPECT_EQ(places(NORMAL), 5u);
    EXPECT_EQ(places(HARD), 12u);
}

TEST_F(QuestPopupsTest, FragmentsHaveATabOfTheirOwn) {
    PopupQuestNormalAreaReward::create(area(FOREST), HARD)->open();
    // The chat is hidden while the popup is open and comes back when it is closed, as checked
    // further down.
    EXPECT_FALSE(Chat::getInstance()->isVisible());
    // The fragments are not found before their tab is pressed; seven of them are there afterwards.
    EXPECT_FALSE(find<ThumbnailCharacterAwakening>());
    press("_awakenButton");
    EXPECT_EQ(findAll<ThumbnailCharacterAwakening>().size(), 7u);
    press(find<ThumbnailCharacterAwakening>());
    // Pressing a thumbnail tells of its item. The id taken here must be one of the awakening
    // table, so the right kind of item was told of.
    EXPECT_TRUE(sampleRules().findCharacterAwaken(takeToldItem()));
    answer(ButtonType::Close);
    EXPECT_TRUE(Chat::getInstance()->isVisible());

    PopupQuestNormalAreaReward::create(area(MINE), NORMAL)->open();
    settle();
    // The mine has no fragments to show, so the button for their tab is not there either.
    EXPECT_FALSE(find("_awakenButton"));
}

// --- Usage rankings.

struct UsageRankingTest : PartsTest {
    UsageRankingList* open(bool ofSkills) {
        sampleRules();
        // Only notes which floor was asked for and gives no answer. The tests can therefore
        // deliver data late, for another floor or not at all.
        const auto fetch = [this](UsageRankingList*, const QuestStageID& floor) { fetched.push_back(floor.stageId); };
        UsageRankingList* list = nullptr;
        if (ofSkills)
            list = SkillRankingListContainer::create(floors(), fetch);
        else
            list = CharaRankingListContainer::create(floors(), fetch);
        list->openInPopup();
        settle();
        return list;
    }
    std::vector<int> fetched;
};

TEST_F(UsageRankingTest, TheFirstHasARowOfItsOwn) {
    // Behind the first entry the characters stand three to a row and the skills two. Five
    // characters make 1 + 3 + 1, hence three rows; six skills make 1 + 2 + 2 + 1, hence four. A
    // single character counts as no ranking: no rows, no units, and the information label instead.
    const struct {
        bool ofSkills;
        int entries, rows;
    } cases[] = {{false, 1, 0}, {false, 2, 2}, {false, 4, 2}, {false, 5, 3},
                 {true, 0, 0},  {true, 2, 2},  {true, 5, 3},  {true, 6, 4}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.entries);
        UsageRankingList* const list = open(c.ofSkills);
        list->setData(floorOf(5), ranks(c.entries, 50, c.ofSkills));
        settle();
        EXPECT_EQ(list->numberOfCellsInTableView(nullptr), c.rows);
        EXPECT_EQ(int(findAll<UsageGradeCellUnit>().size()), c.rows > 0 ? c.entries : 0);
        EXPECT_EQ(find("_labelGlobalInfo") != nullptr, c.rows == 0);
        // The list is closed in every round, because the searches above cover the whole stage.
        list->closePopup();
        settle();
        EXPECT_FALSE(topPopup());
    }
}

TEST_F(UsageRankingTest, ALateAnswerIsKeptForItsFloor) {
    UsageRankingList* const list = open(true);
    list->setData(floorOf(5), ranks(40, 12.345f, true));
    // Floor 6 has no data yet, so the 40 entries of floor 5 stay in the table. Scrolling to the
    // end must still find its last row.
    list->setActiveUnit(floorOf(6));
    // The floor before can still be scrolled.
    find<TableView>()->setContentOffset({0, 0});
    settle();
    EXPECT_TRUE(reads("40"));
    list->setActiveUnit(floorOf(5));
    // This answer arrives while floor 5 is active again. It must be kept without replacing what is
    // shown.
    list->setData(floorOf(6), ranks(3, 80, true));
    // Floor 9 is not among the floors 5 to 8 of this list, and its data must not show up.
    list->setData(floorOf(9), ranks(3, 70, true));
    settle();
    // Rates are shown with one decimal, so 12.345 reads 12.3%.
    EXPECT_TRUE(reads("[스킬 편] 5층") && reads("12.3%"));

    list->setActiveUnit(floorOf(6));
    settle();
    // The kept answer appears as soon as its floor is chosen: 40.0% is the second entry, half of
    // 80.
    EXPECT_TRUE(reads("[스킬 편] 6층") && reads("40.0%"));
    // The bars are measured against the first entry, so the leader's bar is full.
    for (const ControlSlider* bar : findAll<ControlSlider>()) EXPECT_EQ(bar->getMaximum(), 80);
    // Each floor was asked for once, although both were made active a second time.
    EXPECT_THAT(fetched, ElementsAre(5, 6));
}

TEST_F(UsageRankingTest, WhatTheTablesLackShowsNothing) {
    // Neither id is in the sample tables. The entries keep their cells all the same: two lists
    // with two entries each give four units.
    for (const bool ofSkills : {false, true}) open(ofSkills)->setData(floorOf(5), {{50, 987654, 1}, {20, -1, 2}});
    settle();
    EXPECT_EQ(findAll<UsageGradeCellUnit>().size(), 4u);
    // A new scene takes the open lists off the stage before the rules they were built with are
    // replaced.
    stage.show(Scene::create());

    buildRules(
        R"({"mQuestArea": [{"questAreaId": 201}], "mQuestStage": [{"questAreaId": 201, "difficultyType": 1, "questStageId": 4}]})");
    // Area 201 has just stage 4 in these tables and area 202 is not in them at all; neither opens
    // a popup.
    for (const int id : {201, 202}) SkillRankingTopContainer::showPopup(id);
    settle();
    EXPECT_FALSE(topPopup());
    const ExpectedAssertion expected;
    // Without floors or without a way to fetch them no list is created, and the assertion raised
    // for it is expected.
    EXPECT_FALSE(CharaRankingListContainer::create({}, [](UsageRankingList*, const QuestStageID&) {}));
    EXPECT_FALSE(CharaRankingListContainer::create(floors(), nullptr));
}

using TowerUsageTest = ScriptedScreenTest;

TEST_F(TowerUsageTest, BothRankingsKeepTheFloorAndAnAnswerMayOutliveThem) {
    sampleRules();
    showChallengeUsageRanking(3, HARD);
    ASSERT_TRUE(finish());
    willAnswer(
        R"({"crl": [{"characterId": 100101, "rank": 1, "useRate": 61.5}, {"characterId": 100201, "rank": 2, "useRate": 3}]})");
    // The tab's tag is the number of its floor. The answer queued above is meant for the request
    // that this press sends.
    for (const TabFriend* tab : findAll<TabFriend>())
        if (tab->getTag() == 70) press(tab);
    ASSERT_TRUE(finish());
    settle();
    EXPECT_TRUE(reads("[캐릭터 편] 70층") && reads("61.5%"));
    // Floor 70 is sent to the server as 7, in steps of ten.
    EXPECT_EQ(sent.back().at("qlo").asInt(), 7);
    EXPECT_EQ(sent.back().at("dt").asInt(), 2);

    // The page for skills starts on the floor that was chosen for the characters, and not on its
    // own first one.
    find<PopupRanking>()->changeType(PopupRanking::Type::Skill);
    EXPECT_EQ(find<SkillRankingListContainer>()->getActiveUnit().stageId, 70);
    // The popup is removed and released while the request for the skills is still open. Its answer
    // comes in at `finish` and must get by without the list it was meant for.
    topPopup()->removeFromParent();
    RefCounted::drain();
    EXPECT_TRUE(finish());
}

}  // namespace
