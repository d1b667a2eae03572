/*
 * Checks the list from which the player picks a leader: the choice goes through a confirmation and
 * the server before it counts, and the chosen sort order outlives the list. The thumbnail hook
 * records each node's fighter and tap, `list` turns that into a text in reading order, and `press`
 * answers the open popup. User data and local storage are singletons, so the fixture empties them
 * before each test.
 */
#include "app/parameter/user/Data.h"
#include "app/parts/container/LeaderBattleCharacterSelectContainer.h"
#include "app/parts/container/LeaderProduceCharacterSelectContainer.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "engine/scene/Layer.h"
#include "engine/text/Label.h"
#include "lib/LocalStorage.h"
#include "tests/app/api/ServerTest.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::user::BattleCharacter;
using parameter::user::SortDir;

// The vector holds pointers, so the returned reference stays valid while more fighters are added.
BattleCharacter& addFighter(int64_t id, int experience) {
    auto fighter = std::make_unique<BattleCharacter>();
    fighter->userBattleCharacterId = id;
    fighter->experiencePoint = experience;
    auto& fighters = parameter::user::Data::getInstance()->battleCharacters;
    fighters.push_back(std::move(fighter));
    return *fighters.back();
}

const Sample sample("LeaderCharacterSelectContainer", [] {
    for (int i = 1; i <= 14; ++i) addFighter(i, i);
    LeaderBattleCharacterSelectContainer::s_showThumbnail = [](SceneNode* used, const BattleCharacter&, auto, bool, auto) {
        SceneNode* const card = used ? used : ColorLayer::create(Color4B::WHITE, 71, 120);
        card->setAnchor({0.5f, 0.5f});
        return card;
    };
    auto* const content = LeaderBattleCharacterSelectContainer::create();
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::LargeWide, PopupFrame::ButtonNum::None, content);
    popup->setTitle("리더 설정");
    // The sample puts its fighters into the shared user data. Clearing it on exit keeps them out
    // of whatever is shown next.
    content->exitCallback = [] { parameter::user::Data::destroyInstance(); };
    return popup;
});

struct LeaderSelectTest : ServerTest {
    void SetUp() override {
        ServerTest::SetUp();
        register_node_loader();
        parameter::user::Data::destroyInstance();
        // Drops a sort order remembered from an earlier test, which would change the expected
        // lists.
        LocalStorage::getInstance()->reset();
        LeaderBattleCharacterSelectContainer::s_showThumbnail = [this](SceneNode* used, const BattleCharacter& fighter, auto,
                                                                       bool isLeader, auto onTap) {
            SceneNode* const node = used ? used : SceneNode::create();
            // Cards are used again for other fighters, so the state is kept by node and the newest
            // fighter replaces the former one. Taps are kept by fighter, as that is how the tests
            // name them.
            shown[node] = {fighter.userBattleCharacterId, isLeader};
            taps[fighter.userBattleCharacterId] = onTap;
            return node;
        };
    }
    void TearDown() override {
        // An empty scene takes the place of the old one first, so the list is gone before its hook
        // and its data are.
        stage.show(Scene::create());
        LeaderBattleCharacterSelectContainer::s_showThumbnail = nullptr;
        parameter::user::Data::destroyInstance();
        ServerTest::TearDown();
    }
    // The ids in the order of their places, the leader marked.
    std::string list() {
        stage.frame();
        std::map<std::pair<float, float>, std::string> byPlace;
        for (const auto& [node, state] : shown) {
            // A node that was recorded once may since be hidden or off the stage, and must not
            // count as part of the list.
            if (!node->isShown() || !node->isOnStage()) continue;
            const Vec2 place = node->getWorldPosition();
            // Height is negated so that higher rows sort first, then left before right: nodes at
            // (80, 200), (10, 80) and (10, 200) come out as (10, 200), (80, 200), (10, 80).
            byPlace[{-place.y, place.x}] = std::to_string(state.first) + (state.second ? "L " : " ");
        }
        std::string text;
        for (const auto& [place, name] : byPlace) text += name;
        return text;
    }
    void press(PopupFrame::ButtonType type) {
        // Gives the popup time to open before its button is used.
        stage.frames(12);
        for (const auto& child : stage.scene()->getChildren())
            if (auto* const popup = dynamic_cast<PopupFrame*>(child.get()))
                return popup->getButton(type)->sendEvent(Control::TouchUpInside);
        FAIL() << "no popup";
    }

    // Plain pointers that keep nothing alive: once a list is removed, this must be cleared before
    // `list` runs again.
    std::map<SceneNode*, std::pair<int64_t, bool>> shown;
    std::map<int64_t, std::function<void()>> taps;
    // Declared before the stage, so the assets are there when it is built and go only after it.
    ShippedAssets assets;
    Stage stage;
};

}  // namespace

TEST_F(LeaderSelectTest, TheServerAgreesToTheLeader) {
    for (int id = 1; id <= 5; ++id) addFighter(id, 0);
    auto& state = parameter::user::Data::getInstance()->state;
    state.leaderUserBattleCharacterId = 2;
    auto* const content = LeaderBattleCharacterSelectContainer::create();
    stage.scene()->addChild(content);
    EXPECT_EQ(list(), "1 2L 3 4 5 ");
    // The tap only asks. The right button agrees, which sends the request, and `finish` lets the
    // answer come in.
    taps[4]();
    press(PopupFrame::ButtonType::Right);
    EXPECT_TRUE(finish());
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].at("userBattleCharacterId").asInt(), 4);
    EXPECT_EQ(state.leaderUserBattleCharacterId, 4);
    // A second popup reports the outcome and has to be closed before the list is read again.
    press(PopupFrame::ButtonType::Center);
    stage.frames(12);
    EXPECT_EQ(list(), "1 2 3 4L 5 ");
}

TEST_F(LeaderSelectTest, TheOrderIsRemembered) {
    for (int id = 1; id <= 3; ++id) addFighter(id, id);
    // The first round sorts the list by hand. The second builds a new list and touches nothing, so
    // its order can only come from what was stored.
    for (const bool isFirst : {true, false}) {
        auto* const content = LeaderBattleCharacterSelectContainer::create();
        stage.scene()->addChild(content);
        if (isFirst) {
            EXPECT_EQ(list(), "1 2 3 ");
            dynamic_cast<Control*>(content->layout()->getVariable("_btnSort"))->sendEvent(Control::TouchUpInside);
            // The callback is run directly with an order and a direction, without going through
            // the popup's own controls.
            for (const auto& child : stage.scene()->getChildren())
                if (auto* const popup = dynamic_cast<PopupSort*>(child.get()))
                    popup->decideCallback(int(parameter::user::BattleCharacterSortOrder::Point), SortDir::Descending);
        }
        EXPECT_EQ(list(), "3 2 1 ");
        EXPECT_NE(content->layout()->getVariableAs<Label*>("_labelSort")->getString(), "");
        content->removeFromParent();
        shown.clear();
    }
}

}  // namespace talvek::parts
