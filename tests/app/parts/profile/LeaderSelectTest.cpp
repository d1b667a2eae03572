/*
 * Tests the page on which the player chooses a leader among the battle characters. Fighters are
 * put straight into the player's data, the container is placed on the stage, and `list` turns the
 * thumbnails into a string of ids with the leader marked. The tests choose a leader through a
 * scripted server, dismiss a fighter while another scene lies on top, and check that a chosen
 * order is kept for the next container.
 */
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/popup/PopupSort.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/profile/LeaderBattleCharacterSelectContainer.h"
#include "app/parts/profile/LeaderProduceCharacterSelectContainer.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"
#include "engine/text/Label.h"
#include "lib/LocalStorage.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::user::BattleCharacter;
using parameter::user::SortDir;

// Takes a master from the sample by the id modulo their number, so large ids wrap around and
// several fighters can share a master. The player's list owns the fighter; the reference holds for
// as long as the fighter stays in it.
BattleCharacter& addFighter(int64_t id, int experience) {
    const auto& masters = sampleRules().getCharacters();
    auto fighter = std::make_unique<BattleCharacter>(&masters[size_t(id) % masters.size()], 40);
    fighter->userBattleCharacterId = id;
    fighter->experiencePoint = experience;
    auto& fighters = player().battleCharacters;
    fighters.push_back(std::move(fighter));
    return *fighters.back();
}

const Sample sample("LeaderCharacterSelectContainer", [] {
    for (int i = 1; i <= 14; ++i) addFighter(i, i);
    auto* const content = LeaderBattleCharacterSelectContainer::create();
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::LargeWide, PopupFrame::ButtonNum::None, content);
    popup->setTitle("리더 설정");
    // The fighters were added to the shared player data, so that data is dropped when the page is
    // left.
    content->exitCallback = [] { parameter::user::Data::destroyInstance(); };
    return popup;
});

struct LeaderSelectTest : ScriptedScreenTest {
    // The ids in the order of their places, the leader marked.
    std::string list() {
        // One frame runs first, so that the places are read after the last change has been laid
        // out.
        stage.frame();
        std::map<std::pair<float, float>, std::string> byPlace;
        std::function<void(SceneNode*)> search = [&](SceneNode* node) {
            if (auto* const thumbnail = dynamic_cast<ThumbnailBattleCharacterSmallDecoration*>(node)) {
                const int64_t id = thumbnail->getCharacter().userBattleCharacterId;
                const bool isLeader = thumbnail->getVariable("_spriteLeaderBadge")->isVisible();
                // Hidden thumbnails are recorded too, though they are left out of the text. The
                // map is not emptied between calls.
                thumbnails[id] = node;
                const Vec2 place = node->getWorldPosition();
                // The key sorts from top to bottom and then from left to right: places (10, 200),
                // (60, 200) and (10, 120) become (-200, 10), (-200, 60) and (-120, 10), in that
                // order.
                if (node->isShown()) byPlace[{-place.y, place.x}] = std::to_string(id) + (isLeader ? "L " : " ");
            }
            for (const auto& child : node->getChildren()) search(child);
        };
        search(stage.scene());
        std::string text;
        for (const auto& [place, name] : byPlace) text += name;
        return text;
    }

    // As `list` found them.
    std::map<int64_t, SceneNode*> thumbnails;
};

}  // namespace

TEST_F(LeaderSelectTest, TheServerAgreesToTheLeader) {
    for (int id = 1; id <= 5; ++id) addFighter(id, 0);
    auto& state = player().state;
    state.leaderUserBattleCharacterId = 2;
    auto* const content = LeaderBattleCharacterSelectContainer::create();
    stage.scene()->addChild(content);
    EXPECT_EQ(list(), "1 2L 3 4 5 ");
    // `thumbnails` is filled by `list`, so the call above has to come first.
    const Rect box = thumbnails[4]->worldBox();
    stage.tap({box.midX(), box.midY()});
    // The right button confirms the choice and sets off the request. The stored leader is checked
    // after `finish`, once the scripted answer has been dealt with.
    answer(ButtonType::Right);
    EXPECT_TRUE(finish());
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].at("userBattleCharacterId").asInt(), 4);
    EXPECT_EQ(state.leaderUserBattleCharacterId, 4);
    answer(ButtonType::Center);
    settle();
    EXPECT_EQ(list(), "1 2 3 4L 5 ");
}

TEST_F(LeaderSelectTest, WhoIsDismissedOnAPageAboveLeavesTheList) {
    for (int id = 1; id <= 3; ++id) addFighter(id, 0);
    stage.scene()->addChild(LeaderBattleCharacterSelectContainer::create());
    // The list lies under another scene while the fighter goes, so it can catch up only when that
    // scene is popped.
    stage.engine->push(Scene::create());
    stage.frame();
    player().removeBattleCharacterById(1);
    stage.engine->pop();
    EXPECT_EQ(list(), "2 3 ");
}

TEST_F(LeaderSelectTest, TheOrderIsRemembered) {
    for (int id = 1; id <= 3; ++id) addFighter(id, id);
    // The first round changes the order by hand. The second builds a new container and must find 3
    // 2 1 without touching anything; experience equals the id, so descending points reverse the
    // list.
    for (const bool isFirst : {true, false}) {
        auto* const content = LeaderBattleCharacterSelectContainer::create();
        stage.scene()->addChild(content);
        if (isFirst) {
            EXPECT_EQ(list(), "1 2 3 ");
            dynamic_cast<Control*>(content->layout()->getVariable("_btnSort"))->sendEvent(Control::TouchUpInside);
            for (const auto& child : stage.scene()->getChildren())
                if (auto* const popup = dynamic_cast<PopupSort*>(child.get()))
                    popup->decideCallback(int(parameter::user::BattleCharacterSortOrder::Point), SortDir::Descending);
        }
        EXPECT_EQ(list(), "3 2 1 ");
        EXPECT_NE(content->layout()->getVariableAs<Label*>("_labelSort")->getString(), "");
        // The old container has to go, or the next round's `list` would read the thumbnails of
        // both.
        content->removeFromParent();
    }
}

}  // namespace talvek::parts
