/*
 * Steps time and touches by hand to check two moving parts: table rows that slide off to one side
 * and back one after another, and a handle that follows a finger. Positions are compared exactly,
 * so the row width and the length of the frames are part of what is expected.
 */
#include "app/parts/common/SlideAnimation.h"
#include "app/parts/common/Slider.h"
#include "lib/cc/TableViewLambda.h"
#include "tests/app/parts/PartsTest.h"

namespace talvek::parts {

namespace {
using SlidesTest = PartsTest;
}

TEST_F(SlidesTest, RowsComeInFromWhereTheyWent) {
    auto* const table = TableViewEasyLambda::create(
        {320, 200}, [] { return 9; }, [](int) { return Size(320, 50); }, [](int, SceneNode*) { return SceneNode::create(); });
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    stage.scene()->addChild(table);
    stage.frame();
    const auto slides = SlideAnimation::create();
    slides->setupTable(table);
    const auto x = [&](int row) { return table->cellAtIndex(row)->getPositionX(); };

    slides->slideOut(true);
    EXPECT_FALSE(table->isTouchEnabled());
    stage.frames(40, 0.01f);
    EXPECT_EQ(x(0), -320);
    EXPECT_EQ(x(3), -320);
    slides->slideIn();
    EXPECT_TRUE(table->isTouchEnabled());
    // At 0.13 seconds row 3, due after 3 x 0.05 = 0.15, has not set off yet.
    stage.frames(13, 0.01f);
    // The top one leads by 0.05 seconds a row.
    EXPECT_GT(x(0), x(1));
    EXPECT_EQ(x(3), -320);
    // Turned round on its way.
    slides->slideOut(false);
    stage.frames(40, 0.01f);
    EXPECT_EQ(x(0), 320);
    EXPECT_EQ(x(3), 320);
}

TEST_F(SlidesTest, AHandleFollowsTheFingerWithinItsRange) {
    SceneNode* const handle = SceneNode::create();
    handle->setContentSize({40, 40});
    handle->setAnchor({0.5f, 0.5f});
    handle->setScale(0.5f);
    Slider* const slider = Slider::create(handle);
    slider->setPosition(50, 100);
    stage.scene()->addChild(slider);
    // Half of 40 is 20, centred on (50, 100).
    EXPECT_EQ(handle->worldBox(), Rect(40, 90, 20, 20));
    std::vector<Vec2> told;
    const RefPtr<CustomListener> listener(CustomListener::create(
        Slider::KEY_POSITION_NOTIFFICATE, [&](Event* event) { told.push_back(*static_cast<Vec2*>(event->data)); }));
    stage.dispatcher->add(listener);

    stage.tap({60, 100});
    EXPECT_TRUE(told.empty()) << "no touch area yet";
    slider->touchArea = {0, 80, 320, 40};
    // The range runs from x = 30 to 130. A finger at 200 is told as 130 with its own height of
    // 110, while the slider stays at height 100. The lift tells nothing.
    slider->moveRange = {30, 0, 100, 0};
    stage.press({60, 100});
    stage.drag({200, 110});
    stage.lift({200, 300});
    EXPECT_EQ(told, (std::vector<Vec2>{{60, 100}, {130, 110}}));
    EXPECT_EQ(slider->getWorldPosition(), Vec2(130, 100));
    // The listener writes into the local `told`, so it must go before the test ends.
    stage.dispatcher->remove(listener);
}

}  // namespace talvek::parts
