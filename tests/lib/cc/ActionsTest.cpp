/*
 * Checks the actions that resize, clip, move, turn and jump, by looking at the node at chosen
 * moments of a one-second run. run() starts an action and brings it to such a moment, and the
 * expected places are worked out by hand. The fixture's node keeps its place between runs, so a
 * case that needs a known start resets it and stops the former action.
 */
#include "lib/cc/Actions.h"

#include <gtest/gtest.h>

#include "engine/draw/ClipNode.h"
#include "tests/ExpectedAssertion.h"
#include "tests/engine/Stage.h"

using namespace talvek;

namespace {

void expectNear(const Vec3& actual, const Vec3& wanted) {
    EXPECT_LT(actual.distance(wanted), 0.01f) << actual.x << " " << actual.y << " " << actual.z;
}

class ActionsTest : public testing::Test {
protected:
    void SetUp() override { stage.scene()->addChild(node); }
    // Starts the action and lets it run to the moment.
    void run(Action* action, float seconds) {
        ASSERT_TRUE(action);
        node->runAction(action);
        // The empty frame lets the action take its starting values while no time passes, so the
        // next frame counts in full.
        stage.frame(0);
        stage.frame(seconds);
    }
    Stage stage;
    const RefPtr<SceneNode> node = SceneNode::create();
};

TEST_F(ActionsTest, SizesGrow) {
    node->setContentSize({10, 20});
    run(SizeTo::create(1, {20, 0}), 0.5f);
    EXPECT_EQ(node->getContentSize(), Size(15, 10));

    const RefPtr<ClipNode> clip = ClipNode::create({5, 5, 100, 10});
    stage.scene()->addChild(clip);
    clip->runAction(ClippingRegionTo::create(1, {50, 10}));
    // The plain node has no clipping region, so the action given to it below raises an assertion,
    // which is expected while this object lives.
    const ExpectedAssertion badInput;
    // Reported and left alone.
    node->runAction(ClippingRegionTo::create(1, {50, 10}));
    stage.frame(0);
    stage.frame(0.5f);
    // Halfway from width 100 to 50 is 75. The region's corner does not stay at (5, 5) but goes to
    // the origin.
    EXPECT_EQ(clip->getClippingRegion(), Rect(0, 0, 75, 10));
}

TEST_F(ActionsTest, MovesFaceTheirWay) {
    run(MoveToSpline::create(1, {100, 0, 0}, {50, 80, 0}, false, {}), 0.5f);
    // On a quadratic curve the halfway point is half the control point plus a quarter of the end:
    // x = 25 + 25, y = 40.
    expectNear(node->getPosition3D(), {50, 40, 0});
    expectNear(node->getRotation3D(), {});
    node->stopActions();

    // The front, +z, points up the slope.
    node->setPosition3D({});
    run(MoveToFront::create(1, {30, 30, 0}, {}), 0.2f);
    expectNear(node->nodeToWorld().back(), Vec3(1, 1, 0).normalized());
    node->stopActions();

    // The node's own roll stays, and the offset is added once.
    node->setPosition3D({});
    node->setRotation3D({0, 0, 10});
    run(MoveToFront::create(1, {30, 30, 0}, {0, 0, 5}), 0.2f);
    stage.frame(0.2f);
    expectNear(node->getPosition3D(), {12, 12, 0});
    // After two frames the roll is 10 + 5. Adding the offset in each frame would have made it 20.
    expectNear(node->getRotation3D(), {-45, 90, 15});
    node->stopActions();
    // A move to where the node already is has no direction, so its rotation stays and even the
    // offset is left out.
    run(MoveToFront::create(1, node->getPosition3D(), {90, 90, 90}), 0.5f);
    expectNear(node->getRotation3D(), {-45, 90, 15});
}

TEST_F(ActionsTest, JumpsHopAndAddUp) {
    const struct {
        float t;
        Vec3 place;
    } CASES[] = {{1 / 6.f, {5, 10, 0}}, {1 / 3.f, {10, 0, 0}}, {0.5f, {15, 10, 0}}, {1, {30, 0, 0}}};
    for (const auto& c : CASES) {
        node->setPosition3D({});
        run(JumpTo3D::create(1, {30, 0, 0}, 10, 3), c.t);
        expectNear(node->getPosition3D(), c.place);
        node->stopActions();
    }

    node->setPosition3D({});
    const RefPtr<Action> there = JumpBy3D::create(1, {30, 0, 0}, 10, 0);
    // Both clones run at once and each adds its own 30, which gives 60. An action that set
    // absolute places would end at 30.
    node->runAction(there->clone());
    run(there->clone(), 1);
    expectNear(node->getPosition3D(), {60, 0, 0});
    run(there->reverse(), 1);
    expectNear(node->getPosition3D(), {30, 0, 0});
    EXPECT_EQ(JumpBy3D::create(1, {}, 10, -1), nullptr);
    // A jump to a fixed place cannot be reversed and gives null, as does a negative number of hops
    // above.
    EXPECT_EQ(JumpTo3D::create(1, {}, 10, 1)->reverse(), nullptr);
}

}  // namespace
