/*
 * Runs the action of an event and checks where it leads: a web page, the missions, a scene or the
 * news of a point event. `SetUp` stops the clock, swaps four scenes for bare ones and builds a
 * small set of rules; `tap` then makes an event by hand and names the place reached in one short
 * text. An empty text means that nothing opened.
 */
#include <map>

#include "app/parts/mission/PopupMissionList.h"
#include "app/parts/popup/PopupWebview.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"
#include "app/scene/SceneStore.h"
#include "engine/base/Text.h"
#include "lib/Api/Api.h"
#include "lib/Events.h"
#include "lib/UnixTime.h"
#include "lib/cc/Listen.h"
#include "tests/app/parts/PartsTest.h"

namespace talvek::parts {

namespace {

using parameter::master::Event;
using scene::Store;
using scene::TutorialManager;

constexpr int64_t NOW = 1600000000;

struct EventActionTest : PartsTest {
    // What the store had before the swap. The store is shared, so `TearDown` puts these back.
    std::map<std::string, Store::Generator> realScenes;

    // Bare scenes stand in for those that would need a player and a server.
    void SetUp() override {
        UnixTime::getInstance()->stopAt(NOW);
        stage.engine->setNotificationNode(SceneNode::create());
        // The list of missions asks a server, which is away.
        Api::getInstance()->_cipherKey = Api::getInstance()->_cipherIV = "0123456789012345";
        for (const char* const name : {"Home", "QuestThemeEventTop", "ChampionshipTop", "PvpTop"})
            realScenes[name] = Store::getInstance()->exchange(name, [] { return make<scene::Base>(); });
        // Event 1 has a banner with a page, event 2 one of the other type. Event 3 points to a
        // banner without a row and event 4 has no banner at all. Event 1 starts exactly at the
        // stopped time.
        buildRules(R"({
            "mBanner": [{"bannerId": 1, "bannerType": 1, "detailPath": "assets/ccbi/README.md"}, {"bannerId": 2, "bannerType": 2}],
            "mEventBanner": [{"eventId": 1, "bannerId": 1}, {"eventId": 2, "bannerId": 2}, {"eventId": 3, "bannerId": 9}],
            "mEvent": [{"eventId": 1, "eventStartDatetime": 1600000000}],
            "mThemeEvent": [{"eventId": 1}, {"eventId": 77}]})");
    }
    void TearDown() override {
        for (const auto& [name, generator] : realScenes) Store::getInstance()->exchange(name, generator);
        PartsTest::TearDown();
    }

    // What the tap leads to: a scene, a popup, or the news that opens a point event.
    std::string tap(int32_t eventId, int32_t displayType, int32_t type = 0) {
        // A fresh, unnamed scene for each call, so popups of the last case are gone and an empty
        // name means the scene never changed.
        stage.show(Scene::create());
        std::string way;
        listen(stage.scene(), event::POINT_EVENT_CHOSEN,
               [&](engine::Event* event) { way = format("point %d", *static_cast<int32_t*>(event->data)); });
        Event event;
        event.eventId = eventId;
        event.eventDisplayType = displayType;
        event.eventType = Event::Type(type);
        event.eventTitle = "title";
        event.action();
        // The news of a point event comes during `action` itself, so it is known before any time
        // passes.
        if (!way.empty()) return way;
        if (find<PopupMissionList>()) return "missions";
        settle();
        if (const auto* const page = find<PopupWebview>()) return "page " + page->getTitle();
        // A popup is named before the scene, since it lies on top of whatever scene is there.
        return topPopup() ? topPopup()->getTitle() : stage.scene()->getName();
    }
};

}  // namespace

TEST_F(EventActionTest, LeadsToTheScreenOfTheEvent) {
    EXPECT_EQ(tap(1, Event::SHOW_DETAIL), "page title");
    EXPECT_EQ(tap(1, Event::SHOW_MISSIONS), "missions");
    EXPECT_EQ(tap(1, 0), "");
    EXPECT_EQ(tap(1, Event::SHOW_EVENT), "page title");
    EXPECT_EQ(tap(2, Event::SHOW_EVENT), "point 2");
    EXPECT_EQ(tap(1, Event::SHOW_GACHA), "Home");
    // The scene reached by the last tap is still on stage, so its argument can tell that Home was
    // opened at the gacha page.
    const auto* const home = dynamic_cast<scene::Base*>(stage.scene())->getArgument<scene::HomeArgument>();
    EXPECT_EQ(home->page, scene::HomeArgument::GACHA);
    // Rows are missing.
    EXPECT_EQ(tap(3, Event::SHOW_EVENT), "");
    EXPECT_EQ(tap(4, Event::SHOW_DETAIL), "");
    // A theme event does exist for 77, but no event row stands behind it.
    EXPECT_EQ(tap(77, Event::SHOW_EVENT, 4), "");
}

TEST_F(EventActionTest, AThemeEventShowsItsPageUntilItStarts) {
    EXPECT_EQ(tap(1, Event::SHOW_EVENT, 4), "QuestThemeEventTop");
    // Ten seconds before its start the same event falls back to the page of its banner.
    UnixTime::getInstance()->stopAt(NOW - 10);
    EXPECT_EQ(tap(1, Event::SHOW_EVENT, 4), "page title");
}

TEST_F(EventActionTest, TheChampionshipTakesTheArenaAndItsTutorial) {
    // Event 5 has no rows in the rules, so the type alone leads here.
    EXPECT_EQ(tap(5, Event::SHOW_EVENT, 6), "ChampionshipTop");
    TutorialManager::getInstance()->_pvpBattleTutorialState = TutorialManager::PVP_RUNNING;
    EXPECT_EQ(tap(5, Event::SHOW_EVENT, 6), "PvpTop");
    // With these rows in place the arena is closed. A popup says so and no scene is entered,
    // although the tutorial is still set to running.
    buildRules(R"({"mConfig": [{"configType": 109, "configValue": "8"}],
                   "mQuestStage": [{"questAreaId": 8, "questStageId": 1, "difficultyType": 1}]})");
    EXPECT_EQ(tap(5, Event::SHOW_EVENT, 6), "확인");
    EXPECT_TRUE(reads("격투장 미개방입니다."));
}

}  // namespace talvek::parts
