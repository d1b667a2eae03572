/*
 * Loads small controls from their layout files, presses their inner buttons by member name and
 * counts what reaches the owner. Some controls change their own state with a press and others wait
 * for the owner to do it, which the expected strings of taps tell apart. The last test needs no
 * layout and checks how a layer passes its opacity on.
 */
#include "app/parameter/master/Data.h"
#include "app/parts/button/BannerButton.h"
#include "app/parts/button/ButtonYellow.h"
#include "app/parts/common/AnimationChildLayer.h"
#include "app/parts/common/CommonPopupTab.h"
#include "app/parts/common/SideButton.h"
#include "app/parts/common/SwitchTwoButtons.h"
#include "lib/Events.h"
#include "lib/cc/Listen.h"
#include "tests/app/parts/PartsTest.h"

namespace talvek::parts {

namespace {

struct ButtonsTest : PartsTest {
    template <class Part>
    Part* add(const char* file) {
        // The root of the layout file has to be a Part, because the result of the cast is used at
        // once.
        auto* const part = dynamic_cast<Part*>(BuilderNode::createFromFile(file));
        part->setPosition(160, 300);
        stage.scene()->addChild(part);
        return part;
    }
    void press(const SceneNode* part, const char* member) {
        Finger::press(static_cast<const BuilderNode*>(part)->getVariable(member));
    }
};

}  // namespace

TEST_F(ButtonsTest, ABannerDoesWhatItsTypeSaysUnlessItsOwnerHasOtherPlans) {
    // Event 5 is tied to banner 1 through mEventBanner, which is how a press on the banner can
    // lead to an event.
    buildRules(R"({
        "mBanner": [{"bannerId": 1, "bannerType": 2}],
        "mEvent": [{"eventId": 5, "eventDisplayType": 1}], "mEventBanner": [{"eventId": 5, "bannerId": 1}]})");
    int events = 0, custom = 0;
    listen(stage.scene(), event::POINT_EVENT_CHOSEN, [&] { ++events; });

    auto* const button = add<BannerButton>(BannerButton::LAYOUT_FILE_PATH);
    parameter::master::Banner banner;
    banner.bannerId = 1;
    banner.bannerImagePath = "2d/common/ui/title.png";
    const auto press = [&](int type) {
        banner.bannerType = type;
        button->setBannerInfo(&banner);
        // Qualified, because inside the lambda its own name hides the fixture's method.
        ButtonsTest::press(button, "_buttonBanner");
    };
    for (const int type : {3, 4, 5}) press(type);
    EXPECT_EQ(events, 1);
    // With a listener the event count stays at 1, so the owner's plan replaces the usual one. Only
    // two of the three types reach the listener.
    button->setCustomEventListener([&] { ++custom; });
    for (const int type : {3, 4, 5}) press(type);
    EXPECT_EQ(events, 1);
    EXPECT_EQ(custom, 2);
}

TEST_F(ButtonsTest, TheSelectedTabCantBePressedAgain) {
    auto* const tabs = add<CommonPopupTab>("ccbi/parts/common/CommonPopupTab.ccbi");
    std::string changes;
    tabs->_tabChangedCallback = [&](bool isLeft) { changes += isLeft ? 'L' : 'R'; };
    // Left is selected first. The first press on it is ignored, right reports R, its repeat is
    // ignored and left reports L, which gives "RL".
    tabs->switchTab(true);
    for (const char* button : {"leftBtn", "rightBtn", "rightBtn", "leftBtn"}) press(tabs, button);
    EXPECT_EQ(changes, "RL");
}

TEST_F(ButtonsTest, OfTwoSwitchesTheOwnerSelectsOne) {
    auto* const switches = add<SwitchTwoButtons>("ccbi/parts/common/SwitchTwoButtons.ccbi");
    std::string taps;
    switches->_callback = [&](bool isLeft) { taps += isLeft ? 'L' : 'R'; };
    // The callback never calls changeSwitch(), so left stays selected. Its tap is dropped and both
    // taps on the right are told, unlike with the tabs above.
    switches->changeSwitch(true);
    for (const char* button : {"_partsButtonSwitchLeft", "_partsButtonSwitchRight", "_partsButtonSwitchRight"})
        press(switches, button);
    EXPECT_EQ(taps, "RR");
}

TEST_F(ButtonsTest, ASideButtonIsLitWhileItsPageShows) {
    auto* const button = add<SideButton>("ccbi/parts/common/SideButton.ccbi");
    int taps = 0;
    button->_callback = [&](SideButton*, Control::EventType) { ++taps; };
    for (const bool enabled : {true, false}) {
        button->setEnabled(enabled);
        // Disabled is the lit state, and a press then counts for nothing, which leaves one tap of
        // two.
        EXPECT_EQ(button->getVariable("_on")->isVisible(), !enabled);
        press(button, "_btn");
    }
    EXPECT_EQ(taps, 1);
}

TEST_F(ButtonsTest, ACaptionOfItsOwnReplacesTheOneBefore) {
    auto* const button = add<ButtonYellow>("ccbi/parts/common/btn/ButtonYellow.ccbi");
    const size_t count = button->getChildrenCount();
    // The second caption has to take the first one's place, so only one child is added in total.
    for (int i = 0; i < 2; ++i) button->setTextNode(SceneNode::create());
    EXPECT_EQ(button->getChildrenCount(), count + 1);
}

TEST_F(ButtonsTest, ALayerFadesItsChildrenOnce) {
    auto* const layer = AnimationChildLayer::create();
    SceneNode* const child = SceneNode::create();
    layer->addChild(child);
    // One child is there before the opacity is set and one comes after, and both have to show 128.
    // Applied twice, the fade would leave about 64.
    layer->setOpacity(128);
    layer->addChild(SceneNode::create());
    for (SceneNode* each : layer->getChildren()) EXPECT_EQ(each->shownOpacity(), 128);
}

}  // namespace talvek::parts
