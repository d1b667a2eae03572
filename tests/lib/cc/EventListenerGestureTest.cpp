/*
 * Checks how a touch is told as a tap, a long tap or a swipe. The fixture's handlers write a word
 * for each call into one list, so the tests compare the order of the calls as well as their kind.
 * Time passes through the stage's frames, and a long tap is set to one second.
 */
#include <gtest/gtest.h>

#include <vector>

#include "lib/cc/EventListenerGesture.h"
#include "tests/engine/Stage.h"

namespace talvek {
namespace {

class GestureTest : public testing::Test {
protected:
    GestureTest() {
        listener->setLongTapThreshouldSeconds(1);
        listener->onEnded = [this](Touch*, Event*) { told.push_back("ended"); };
        listener->onTap = [this](Touch*) { told.push_back("tap"); };
        listener->onLongTap = [this](const Vec2&) { told.push_back("long"); };
        listener->onLongTapEnded = [this](Touch*) { told.push_back("long ended"); };
        listener->onSwipe = [this](EventListenerGesture::SwipeDirection way) { told.push_back(std::to_string(way)); };
        stage.dispatcher->add(listener, stage.scene());
    }
    using Told = std::vector<std::string>;

    Stage stage;
    const RefPtr<EventListenerGesture> listener = EventListenerGesture::create();
    Told told;
};

TEST_F(GestureTest, TimeMakesATapLong) {
    stage.press({100, 100});
    // 0.98 seconds stay below the limit and the 1.06 further down exceed it. The distance to 100
    // frames leaves room for rounding.
    stage.frames(98, 0.01f);
    stage.lift({100, 100});
    EXPECT_EQ(told, (Told{"ended", "tap"}));
    told.clear();

    stage.press({100, 100});
    stage.frames(106, 0.01f);
    EXPECT_EQ(told, Told{"long"});
    stage.frames(200, 0.01f);
    stage.lift({100, 100});
    // The long tap was told once, during the hold, and the lift then ends it without a "tap".
    EXPECT_EQ(told, (Told{"long", "ended", "long ended"}));
}

TEST_F(GestureTest, AWayMakesASwipe) {
    const struct {
        Vec2 way;
        Told told;
    } CASES[] = {{{11, 10}, {"4", "ended"}},
                 {{10, 11}, {"1", "ended"}},
                 {{-11, 0}, {"3", "ended"}},
                 {{3, -11}, {"2", "ended"}},
                 {{10, 10}, {"ended", "tap"}}};
    for (const auto& [way, expected] : CASES) {
        told.clear();
        stage.press({100, 100});
        stage.drag(Vec2(100, 100) + way);
        stage.lift(Vec2(100, 100) + way);
        EXPECT_EQ(told, expected) << way.x << " " << way.y;
    }
}

TEST_F(GestureTest, OnlyTheFirstFingerCounts) {
    stage.press({100, 100}, 0);
    stage.press({200, 100}, 1);
    stage.lift({200, 100}, 1);
    EXPECT_EQ(told, Told{});
    // The end of this one is never told.
    stage.dispatcher->remove(listener);
    stage.lift({100, 100}, 0);
    stage.dispatcher->add(listener, stage.scene());
    stage.tap({100, 100});
    EXPECT_EQ(told, (Told{"ended", "tap"}));
}

}  // namespace
}  // namespace talvek
