/*
 * Checks what hangs on the time and the id of an event: whether it runs, which stories stay
 * readable, the limits of its goods, and the rewards, bonuses and music of a theme event. Events
 * made in code take their times from NOW, while those in tables have them written out, with
 * 1600000000 as the present second. Theme events are joined to their events by build, so they are
 * asked for through the rules.
 */
#include "app/parameter/master/EventTables.h"

#include "tests/ExpectedAssertion.h"
#include "tests/app/parameter/master/Tables.h"

namespace talvek::parameter::master {

using std::vector;

class EventTablesTest : public TablesTest {};

TEST_F(EventTablesTest, BothEndsBelongToAnEvent) {
    // An event still to come is neither active nor finished, so the two answers are not opposites.
    const struct {
        int64_t start, end;
        bool active, finished;
    } cases[] = {{NOW, NOW + 9, true, false},
                 {NOW - 9, NOW, true, false},
                 {NOW + 1, NOW + 9, false, false},
                 {NOW - 9, NOW - 1, false, true}};
    for (const auto& item : cases) {
        Event event;
        event.eventStartDatetime = item.start;
        event.eventEndDatetime = item.end;
        EXPECT_EQ(event.isActive(), item.active) << item.start - NOW;
        EXPECT_EQ(event.isFinished(), item.finished) << item.start - NOW;
    }
}

TEST_F(EventTablesTest, StoriesStayAfterTheirEvent) {
    const Data& data = build(R"({"mEvent": [
        {"eventId": 1, "eventType": 4, "eventStartDatetime": 1500000000, "eventEndDatetime": 1500000001},
        {"eventId": 2, "eventType": 4, "eventStartDatetime": 1600000001},
        {"eventId": 3, "eventType": 6}]})");
    // Event 1 is long over and still listed. Event 2 starts a second from now, and event 3 is of
    // type 6, so neither is.
    EXPECT_EQ(column(data.findStoryReadableEvents(), &Event::eventId), vector<int32_t>({1}));
}

TEST_F(EventTablesTest, GoodsTellTheirLimit) {
    PointEventGoods goods;
    goods.purchaseLimitValue = 3;
    // The index is the purchaseLimitType. Types 2 to 5 put the value 3 into their text, type 6 has
    // a fixed text that ignores it, and 0, 1 and 7 have none.
    const char* const texts[] = {"", "", "1일3개까지", "1주일3개까지", "1개월3개까지", "기간 내3개까지", "시작부터 14일째까지",
                                 ""};
    const ExpectedAssertion badInput;
    for (int32_t type = 0; type < 8; ++type) {
        goods.purchaseLimitType = type;
        EXPECT_EQ(goods.getLimitString(), texts[type]) << type;
    }
}

TEST_F(EventTablesTest, AThemeEventKnowsItsRewardsBonusesAndMusic) {
    const Data& data = build(R"({
        "mProduceScript": [{"scriptId": 1}],
        "mProduceCharacterScript": [{"characterId": 5, "scriptId": 1, "eventId": 10}, {"characterId": 6, "scriptId": 1}],
        "mEvent": [{"eventId": 10, "eventStartDatetime": 1600000000, "eventEndDatetime": 1600000000}, {"eventId": 11}],
        "mThemeEvent": [{"eventId": 99}, {"eventId": 10, "headerImagePath": "a,b,c"}, {"eventId": 11, "bgmPath": "own"}],
        "mThemeEventCharacterEventBonus": [
            {"eventId": 11, "characterId": 5, "awakenCount": 1, "eventBonus": 0.2},
            {"eventId": 10, "characterId": 5, "awakenCount": 1, "eventBonus": 0.1},
            {"eventId": 99, "characterId": 5, "awakenCount": 2}],
        "mThemeEventReward": [
            {"eventId": 10, "conditionPoint": 100}, {"eventId": 10, "conditionPoint": 300},
            {"eventId": 10, "conditionPoint": 200}, {"eventId": 99, "conditionPoint": 160}],
        "mThemeEventChangeBgm": [{"eventId": 10, "questAreaId": 1, "questStageId": 2, "difficultyType": 3, "bgmPath": "late"}]})");
    const ThemeEvent* const themeEvent = data.findThemeEventByEventId(10);
    // No event has the id 99, so its theme event is dropped, and its bonus and reward with it.
    EXPECT_EQ(data.findThemeEventByEventId(99), nullptr);
    EXPECT_EQ(themeEvent->headerImagePaths, vector<std::string>({"a", "b", "c"}));
    // The event starts and ends at the present second, which is enough for it to be open.
    EXPECT_TRUE(themeEvent->isEnabledPlayQuest());
    // Without a bgmPath of its own a theme event falls back on a common track.
    EXPECT_EQ(themeEvent->getBgmPath(), "sound/bgm/bgm_mypage_01");
    EXPECT_EQ(data.findThemeEventByEventId(11)->getBgmPath(), "own");
    // Event 11 has a bonus for the same character and count, with 0.2 and earlier in the table,
    // which must not be mixed in.
    EXPECT_FLOAT_EQ(themeEvent->findThemeEventCharacterEventBonus(5, 1)->eventBonus, 0.1f);
    EXPECT_EQ(themeEvent->findThemeEventCharacterEventBonus(5, 2), nullptr);
    EXPECT_TRUE(themeEvent->hasThemeEventCharacterScript(5));
    // Character 6 has the same script, but its row doesn't name the event.
    EXPECT_FALSE(themeEvent->hasThemeEventCharacterScript(6));
    // Its event is missing.
    EXPECT_FALSE(ThemeEvent().hasThemeEventCharacterScript(6));
    EXPECT_FALSE(ThemeEvent().isEnabledPlayQuest());

    EXPECT_EQ(data.findThemeEventNextReward(10, 0)->conditionPoint, 100);
    // The next reward is the lowest above the points reached, whatever the order of the rows: for
    // 150 it is 200, though 300 stands before it and 160 belongs to event 99. Points equal to a
    // condition have passed it, so nothing is left at 300.
    EXPECT_EQ(data.findThemeEventNextReward(10, 150)->conditionPoint, 200);
    EXPECT_EQ(data.findThemeEventNextReward(10, 300), nullptr);
    EXPECT_EQ(data.getThemeEventRewardPtrList(99).size(), 0u);

    QuestStageID stage;
    stage.questAreaId = 1;
    stage.stageId = 2;
    stage.difficultyType = DifficultyType::SUPER_HARD;
    EXPECT_EQ(data.findThemeEventChangeBgm(10, &stage)->bgmPath, "late");
    // Area and stage still match the row, but the music changes only if the difficulty does too.
    stage.difficultyType = DifficultyType::HARD;
    EXPECT_EQ(data.findThemeEventChangeBgm(10, &stage), nullptr);
}

TEST_F(EventTablesTest, BoosterEventsComeByTheirStart) {
    const Data& data = build(R"({"mBoosterEvent": [
        {"boosterType": 1, "startDatetime": 1600000001, "endDatetime": 1700000000},
        {"boosterType": 2, "startDatetime": 1600000000, "endDatetime": 1600000000},
        {"boosterType": 3, "startDatetime": 1500000000, "endDatetime": 1599999999}]})");
    // Type 2 lasts for the present second alone, type 1 starts one later and type 3 ended one
    // before.
    EXPECT_EQ(column(data.findActiveBoosterEvents(), &BoosterEvent::boosterType), vector<BoosterType>({BoosterType::COIN}));
    // This list leaves nothing out: finished boosters and those to come are in it, from the
    // earliest start on.
    EXPECT_EQ(column(data.getBoosterEventListSortByStartTime(), &BoosterEvent::startDatetime),
              vector<int64_t>({1500000000, 1600000000, 1600000001}));
}

}  // namespace talvek::parameter::master
