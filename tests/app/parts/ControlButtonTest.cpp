/*
 * Plays taps, drags and interruptions on buttons and checks how many reports come out. A test
 * places its buttons with add(), whose callback raises the shared taps, moves fingers through
 * stage, and lets the bounce run out with settle() before it reads the count. The report comes
 * late: from the lift until the callback has run the dispatcher is shut, so a touch in that time
 * is lost. The tests therefore also check that it opens again after each interruption they try.
 */
#include "app/parts/ControlButton.h"

#include "engine/text/Label.h"
#include "engine/widget/ListView.h"
#include "engine/widget/PageView.h"
#include "tests/app/parts/PartsTest.h"

namespace talvek::parts {

namespace {

struct ControlButtonTest : PartsTest {
    // A button 100 x 40 with its middle there.
    ControlButton* add(const Vec2& middle, SceneNode* parent = nullptr) {
        auto* const button = ControlButton::create();
        button->setContentSize({100, 40});
        button->setPosition(middle);
        button->setCallback([this](ControlButton*, Control::EventType) { ++taps; });
        (parent ? parent : stage.scene())->addChild(button);
        return button;
    }
    int taps = 0;
};

}  // namespace

TEST_F(ControlButtonTest, ATapIsReportedAfterTheBounceAndNothingIsHeardBefore) {
    ControlButton* const button = add({160, 300});
    add({160, 200});
    bool wasOpen = true;
    // This replaces the counting callback from add(), so it has to raise taps itself.
    button->setCallback([&](ControlButton*, Control::EventType) { ++taps, wasOpen = stage.dispatcher->isEnabled(); });
    stage.tap({160, 300});
    // The first button is still bouncing here. The tap on the second one falls into that time and
    // is dropped, not queued, which is why the count below is 1 and not 2.
    EXPECT_EQ(taps, 0);
    stage.tap({160, 200});
    settle();
    EXPECT_EQ(taps, 1);
    // The callback runs while the dispatcher is still shut; it opens only afterwards.
    EXPECT_FALSE(wasOpen);
    stage.tap({160, 200});
    settle();
    EXPECT_EQ(taps, 2);
}

TEST_F(ControlButtonTest, TheFingerMayTrembleButNotWander) {
    struct {
        Vec2 way;
        // The button reaches 50 points to each side and 20 up and down. Both 16 and 17 sideways
        // stay on it, so those two cases mark the limit of the way itself, while 60 upwards ends
        // outside the button.
        int taps;
    } const cases[] = {{{16, 0}, 1}, {{17, 0}, 0}, {{0, 60}, 0}};
    add({160, 300});
    for (const auto& c : cases) {
        taps = 0;
        stage.press({160, 300});
        stage.frame();
        stage.drag(Vec2(160, 300) + c.way);
        stage.lift(Vec2(160, 300) + c.way);
        settle();
        EXPECT_EQ(taps, c.taps) << c.way.x << ", " << c.way.y;
    }
    // Off the button and back.
    stage.press({160, 300});
    // The last case left taps at 0. A finger that goes 200 points away still counts if it is back
    // on the button when it lifts.
    stage.drag({160, 500});
    stage.drag({160, 300});
    stage.lift({160, 300});
    settle();
    EXPECT_EQ(taps, 1);
}

TEST_F(ControlButtonTest, AFingerPressesNothingThatWasHiddenUnderIt) {
    SceneNode* const page = SceneNode::create();
    stage.scene()->addChild(page);
    add({160, 300}, page);
    stage.press({160, 300});
    stage.frame();
    page->setVisible(false);
    stage.lift({160, 300});
    settle();
    EXPECT_EQ(taps, 0);
    // Shown again, the same button must answer at once: the lost press may not leave it stuck.
    page->setVisible(true);
    stage.tap({160, 300});
    settle();
    EXPECT_EQ(taps, 1);
}

TEST_F(ControlButtonTest, WhateverHappensInMidBounceTheGameHearsAgain) {
    const struct {
        const char* name;
        std::function<void(ControlButton*)> act;
        int taps;
    } cases[] = {
        {"removed", [](ControlButton* button) { button->removeFromParent(); }, 0},
        {"removed for a moment",
         [&](ControlButton* button) {
             const RefPtr<ControlButton> kept(button);
             button->removeFromParent(false);
             stage.scene()->addChild(button);
         },
         0},
        {"scene changed", [&](ControlButton*) { stage.engine->replace(Scene::create()); }, 0},
        {"paused", [](ControlButton* button) { button->pause(true); }, 0},
        {"disabled", [](ControlButton* button) { button->setEnabled(false); }, 0},
        {"untouched", [](ControlButton*) {}, 1},
    };
    for (const auto& c : cases) {
        taps = 0;
        // This reference keeps the button alive through the cases that take it off the scene, so
        // that its count can be read at the end.
        RefPtr<ControlButton> button = add({160, 300});
        stage.tap({160, 300});
        // Short enough to land in the middle of the bounce, which the shut dispatcher on the next
        // line confirms.
        stage.frame(0.05f);
        EXPECT_FALSE(stage.dispatcher->isEnabled()) << c.name;
        c.act(button);
        settle();
        EXPECT_TRUE(stage.dispatcher->isEnabled()) << c.name;
        EXPECT_EQ(taps, c.taps) << c.name;
        button->removeFromParent();
        // Only the reference held by this loop may remain. A higher count would mean that a
        // broken-off bounce still holds the button.
        EXPECT_EQ(button->referenceCount(), 1) << c.name;
    }
}

TEST_F(ControlButtonTest, AFadeTakesTheFingerAwayAndLeavesTheButtonWhole) {
    ControlButton* const button = add({160, 300});
    stage.press({160, 300});
    stage.frame();
    SceneNode* const fade = SceneNode::create();
    stage.scene()->addChild(fade);
    // From here neither the lift nor the new tap gets to the button. It has to drop its pressed
    // look without a lift, hence the scale of 1 below.
    stage.dispatcher->hold(fade);
    stage.lift({160, 300});
    stage.tap({160, 300});
    settle();
    EXPECT_EQ(taps, 0);
    EXPECT_EQ(button->titleLabel()->getParent()->getScale(), 1);
    // Removing the node that holds the dispatcher also ends the hold.
    fade->removeFromParent();
    stage.tap({160, 300});
    settle();
    EXPECT_EQ(taps, 1);
}

TEST_F(ControlButtonTest, InARowOfAListOnAPageTapsAndDragsAreToldApart) {
    auto* const pages = PageView::create();
    pages->setContentSize({320, 400});
    auto* const page = Widget::create();
    page->setContentSize({320, 400});
    pages->addPage(page);
    pages->addPage(Widget::create());
    auto* const list = ListView::create();
    list->setViewSize({320, 400});
    page->addChild(list);
    for (int i = 0; i < 10; ++i) {
        auto* const row = Widget::create();
        row->setContentSize({320, 100});
        list->pushBackCustomItem(row);
        // The touch has to go on to the list as well, or a drag that begins on a button could not
        // scroll.
        add({160, 50}, row)->disableSwallowTouches();
    }
    stage.scene()->addChild(pages);
    stage.frame();
    const auto top = [&] { return list->getContentOffset().y; };
    const float start = top();

    stage.tap({160, 350});
    settle();
    EXPECT_EQ(taps, 1);

    stage.press({160, 250});
    stage.drag({160, 270});
    stage.drag({160, 290});
    EXPECT_GT(top(), start) << "the list follows a finger that began on a button";
    stage.lift({160, 290});
    settle();
    EXPECT_EQ(taps, 1);
    // Back at the starting offset, the points 350 and 250 lie on the buttons of two neighbouring
    // rows again, as rows are 100 high.
    list->setContentOffset({0, start});

    // Two fingers at once press one button only.
    stage.press({160, 350}, 0);
    stage.press({160, 250}, 1);
    stage.lift({160, 350}, 0);
    stage.lift({160, 250}, 1);
    settle();
    EXPECT_EQ(taps, 2);
    EXPECT_TRUE(stage.dispatcher->isEnabled());
}

}  // namespace talvek::parts
