/*
 * Steps the test stage's clock frame by frame and checks when animations end, what they show
 * meanwhile and how often they call back. Three node factories are registered as samples beside
 * the tests. In the tests a completion callback raises a counter, which is compared again where a
 * second call could slip in. Nodes are added to the stage's scene before time runs, while the
 * turning number is given nothing but a label.
 */
#include "app/parts/animation/AnimationItemBoxOpen.h"
#include "app/parts/animation/AnimationTapReaction.h"
#include "app/parts/animation/AnimationTurnNumber.h"
#include "app/parts/produce/AnimationCutIn.h"
#include "app/parts/produce/ConditionArrow.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

const Sample box("ItemBoxOpen", [] { return AnimationItemBoxOpen::create(nullptr, [] {}); });
const Sample cutIn("SpecialTugCutinEF", [] {
    auto* const node = AnimationCutIn::create();
    node->runAnimation({"2d/common/ui/card.png", "2d/common/ui/panel.png", "2d/common/ui/card.png"}, [] {});
    return node;
});
const Sample arrow("ConditionArrow", [] {
    auto* const node = ConditionArrow::create();
    node->setCondition(3, false);
    return node;
});

}  // namespace

using AnimationsTest = PartsTest;

// The first frame doesn't advance the one-second run, so two half-second frames lead to its
// middle: 0 to 1200 gives 600. The prefix goes before the number's own sign, hence "+-10".
// 16777217 is the first whole number a float can't hold, so an end value that went through a float
// would show 16777216.
TEST_F(AnimationsTest, ANumberRunsToItsEndAndTellsOnce) {
    const struct {
        int from, to;
        const char* halfway;
        const char* end;
    } cases[] = {{0, 1200, "+600", "+1200"}, {10, -10, "+0", "+-10"}, {7, 7, "+7", "+7"}, {0, 16777217, "+8388608", "+16777217"}};
    for (const auto& c : cases) {
        Label* const label = Label::create();
        AnimationTurnNumber number(label);
        int ends = 0;
        number._prefix = "+";
        number._finishCallback = [&] { ++ends; };
        number.start(c.from, c.to, 1);
        stage.frame(0.5f);
        stage.frame(0.5f);
        EXPECT_EQ(label->getString(), c.halfway);
        // More time than the run still needs, so that a second call of the callback would be
        // counted.
        stage.frames(3, 0.5f);
        EXPECT_EQ(label->getString(), c.end);
        EXPECT_EQ(ends, 1);
    }
    // It goes with its owner.
    std::make_unique<AnimationTurnNumber>(Label::create())->start(0, 5, 1);
    // The number was destroyed at the end of the statement above, before its run was over, and
    // this frame must not reach it.
    stage.frame();
}

TEST_F(AnimationsTest, EveryTouchSparksWithoutTakingItAway) {
    auto* const reaction = AnimationTapReaction::create();
    stage.scene()->addChild(reaction);
    stage.tap({50, 60});
    EXPECT_TRUE(reaction->isVisible());
    EXPECT_EQ(reaction->getWorldPosition(), Vec2(50, 60));
    settle();
    EXPECT_FALSE(reaction->isVisible());
}

TEST_F(AnimationsTest, ABoxOpensThenTellsAndGoes) {
    int ends = 0;
    auto* const box = AnimationItemBoxOpen::create(nullptr, [&] { ++ends; });
    stage.scene()->addChild(box);
    stage.frames(10);
    EXPECT_EQ(ends, 0);
    stage.frames(15);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(stage.scene()->getChildrenCount(), 0u);
}

TEST_F(AnimationsTest, ACutInTellsOnceThoughItIsTapped) {
    int ends = 0;
    auto* const cutIn = AnimationCutIn::create();
    stage.scene()->addChild(cutIn);
    cutIn->runAnimation({"2d/common/ui/card.png"}, [&] { ++ends; });
    stage.frames(3);
    for (int i = 0; i < 2; ++i) stage.tap({160, 300});
    EXPECT_EQ(ends, 1);
    stage.frames(20);
    EXPECT_EQ(ends, 1);
}

TEST_F(AnimationsTest, AChangeOfConditionPlaysOnlyIfItIsOne) {
    auto* const arrow = ConditionArrow::create();
    stage.scene()->addChild(arrow);
    EXPECT_EQ(arrow->getCurrentConditionIdx(), 6);
    arrow->setCondition(2, false);
    int ends = 0;
    // Condition 2 is already shown, so the callback comes within the call itself, without a frame.
    arrow->changeCondition(2, false, [&] { ++ends; });
    EXPECT_EQ(ends, 1);
    arrow->changeCondition(4, false, [&] { ++ends; });
    // The index is one above the condition here: 3 for 2, then 5 for 4. The bound of 100 frames
    // turns a callback that doesn't come into a failure instead of an endless loop.
    for (int frame = 0; frame < 100 && ends == 1; ++frame) {
        EXPECT_EQ(arrow->getCurrentConditionIdx(), 3) << "until both hops are over";
        stage.frame(0.02f);
    }
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(arrow->getCurrentConditionIdx(), 5);
}

}  // namespace talvek::parts
