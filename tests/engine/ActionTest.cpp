/*
 * Checks the timing, order and lifetime of node actions, with a stage that is moved on frame by
 * frame. Letters that the actions write into a log show which steps ran and in what order. An
 * action's first frame takes no time and each later one a tenth of a second, so an action of 0.2
 * seconds is halfway after two frames and ends with the third.
 */
#include <gtest/gtest.h>

#include "engine/action/Actions.h"
#include "tests/engine/Stage.h"

using namespace engine;

namespace {

class ActionTest : public testing::Test {
protected:
    void SetUp() override { stage.scene()->addChild(node); }
    Action* note(char what) {
        return Call::create([this, what] { log += what; });
    }

    // Declared ahead of the stage and so destroyed after it, as the actions on the stage's nodes
    // write into it.
    std::string log;
    Stage stage;
    RefPtr<SceneNode> node = SceneNode::create();
};

// Counts how it is used.
class Counted : public IntervalAction {
public:
    // Shared by all instances, so a test has to set them to zero before it counts.
    static inline int starts, stops;
    void startWithTarget(SceneNode* target) override {
        IntervalAction::startWithTarget(target);
        ++starts;
    }
    void stop() override {
        IntervalAction::stop();
        ++stops;
    }
    bool init(float seconds) { return initWithDuration(seconds); }
};

}  // namespace

TEST_F(ActionTest, StepsWithoutLengthTakeNoTime) {
    // A null in the list is skipped and does not end it: the move and the letters behind it still
    // run.
    node->runAction(Sequence::create(
        {Delay::create(0), note('a'), nullptr, MoveTo::create(0, Vec2(3, 4)), note('b'), Delay::create(0.1f), note('c')}));
    stage.frame();
    EXPECT_EQ(log, "ab");
    EXPECT_EQ(node->getPosition(), Vec2(3, 4));
    stage.frame();
    EXPECT_EQ(log, "abc");
    EXPECT_EQ(node->actionCount(), 0u);
}

TEST_F(ActionTest, ASequenceHandsItsSurplusOn) {
    const auto steps = [this] {
        return ActionList{Delay::create(0.05f), note('a'), Delay::create(0.5f), note('b'), Delay::create(0.2f), note('c')};
    };
    node->runAction(Sequence::create(steps()));
    // An easing with rate 1 leaves time as it is, so both sequences must keep step. Their delays
    // add up to 0.75 seconds: after eight frames 0.7 have passed and c is still due, and the ninth
    // brings it.
    node->runAction(Sequence::create({EaseIn::create(Sequence::create(steps()), 1), note('d')}));
    stage.frame();
    stage.frames(7);
    EXPECT_EQ(log, "aabb");
    stage.frame();
    EXPECT_EQ(log, "aabbccd");
}

TEST_F(ActionTest, AStepThatStopsAllActionsEndsItsSequence) {
    Counted::starts = Counted::stops = 0;
    node->runAction(Sequence::create({Together::create({make<Counted>(0.f), make<Counted>(5.f)}), note('x')}));
    node->runAction(Repeat::create(Sequence::create({make<Counted>(0.1f), make<Counted>(0.f)})));
    // Stops everything from inside a running step. Neither x may follow, and every action that was
    // started must be stopped exactly as often, including those of no length.
    node->runAction(Sequence::create({Delay::create(0.3f), Call::create([this] { node->stopActions(); }), note('x')}));
    stage.frames(9);
    EXPECT_EQ(log, "");
    EXPECT_EQ(node->actionCount(), 0u);
    EXPECT_GT(Counted::starts, 6);
    EXPECT_EQ(Counted::starts, Counted::stops);
}

TEST_F(ActionTest, ARepeatKeepsTimeAndStartsOneRoundAPass) {
    node->runAction(Repeat::create(Sequence::create({Delay::create(0.25f), note('a')})));
    node->runAction(Repeat::create(static_cast<IntervalAction*>(note('b'))));
    // Eleven frames make one second, which holds four rounds of 0.25. If the surplus were lost,
    // each round would take three frames and only three would fit. The call without length runs
    // once a frame and does not spin within one.
    stage.frames(11);
    EXPECT_EQ(std::count(log.begin(), log.end(), 'a'), 4);
    EXPECT_EQ(std::count(log.begin(), log.end(), 'b'), 11);
}

TEST_F(ActionTest, MovesByAWayAddUpAndMovesToAPlaceEndThere) {
    node->setPosition3D({1, 1, 7});
    node->runAction(MoveBy::create(0.2f, Vec2(10, 0)));
    node->runAction(MoveBy::create(0.4f, Vec2(0, 20)));
    stage.frames(5);
    // Both moves add their share, 1 + 10 and 1 + 20, and the depth of 7 is left alone.
    EXPECT_EQ(node->getPosition3D(), Vec3(11, 21, 7));
    node->runAction(MoveTo::create(0.3f, Vec2(0.1f, 0.7f)));
    stage.frames(4);
    EXPECT_EQ(node->getPosition3D(), Vec3(0.1f, 0.7f, 7));
}

TEST_F(ActionTest, TurnsTheShorterWay) {
    node->setRotation(350);
    node->runAction(RotateTo::create(0.2f, 10));
    stage.frames(2);
    // From 350 to 10 it goes up by 20 and not back by 340, so it passes 360 halfway. At the end
    // the angle is the given 10 and not 370.
    EXPECT_FLOAT_EQ(node->getRotation(), 360);
    stage.frame();
    EXPECT_EQ(node->getRotation(), 10);
}

TEST_F(ActionTest, FadesInFromNothingOrFromWhereItStands) {
    node->runAction(FadeIn::create(0.2f));
    EXPECT_EQ(node->getOpacity(), 0) << "at once, or the backdrop flashes";
    stage.frames(3);
    EXPECT_EQ(node->getOpacity(), 255);
    // A node that is already partly visible goes on from there and does not drop to 0.
    node->setOpacity(123);
    node->runAction(FadeIn::create(0.2f));
    EXPECT_EQ(node->getOpacity(), 123);
}

TEST_F(ActionTest, EasingsBendTimeBetweenTheSameEnds) {
    const auto half = [this](auto make) {
        node->setPosition(0, 0);
        node->runAction(make(MoveTo::create(0.2f, Vec2(100, 0))));
        stage.frames(2);
        const float middle = node->getPositionX();
        stage.frame();
        EXPECT_EQ(node->getPositionX(), 100);
        return middle;
    };
    // At half the time these give 0.5 squared, which is 25 of 100, and the root of 0.5, about
    // 70.71. The symmetric one is at 50, and the last overshoots its goal before it comes back to
    // 100.
    EXPECT_NEAR(half([](auto* a) { return EaseIn::create(a, 2); }), 25, 0.01f);
    EXPECT_NEAR(half([](auto* a) { return EaseOut::create(a, 2); }), 70.71f, 0.01f);
    EXPECT_NEAR(half([](auto* a) { return EaseInOut::create(a, 3); }), 50, 0.01f);
    EXPECT_NEAR(half([](auto* a) { return EaseBackOut::create(a); }), 108.77f, 0.01f);
}

TEST_F(ActionTest, WaitsOffStageAndDoesNotKeepItsNodeAlive) {
    WeakPtr<SceneNode> weak;
    {
        // Takes over the reference from new without adding one, so the block's end frees the node
        // unless its action holds it.
        const auto waiting = RefPtr<SceneNode>::adopt(new SceneNode);
        weak = waiting;
        waiting->runAction(Delay::create(3));
        EXPECT_EQ(waiting->actionCount(), 1u);
    }
    EXPECT_EQ(weak.get(), nullptr);

    const auto late = SceneNode::create();
    late->runAction(Sequence::create({Delay::create(0.3f), note('a')}));
    const RefPtr<SceneNode> held(late);
    // These frames must not count, as the node is not on the stage yet. Its 0.3 seconds begin once
    // it is added and end with the fourth frame.
    stage.frames(9);
    stage.scene()->addChild(late);
    stage.frames(3);
    EXPECT_EQ(log, "");
    stage.frame();
    EXPECT_EQ(log, "a");
}

TEST_F(ActionTest, RunsOnAnotherNodeAtItsOwnersPace) {
    const RefPtr<SceneNode> other = SceneNode::create();
    node->runAction(Sequence::create({OnNode::create(other, MoveTo::create(0.2f, Vec2(8, 0))), note('a')}));
    stage.frames(2);
    EXPECT_EQ(other->getPositionX(), 4);
    // The other node is not on the stage itself, so the pause of the owner is what holds the move,
    // and resuming goes on from 4.
    node->pause();
    stage.frames(5);
    EXPECT_EQ(other->getPositionX(), 4);
    node->resume();
    stage.frame();
    EXPECT_EQ(other->getPositionX(), 8);
    EXPECT_EQ(log, "a");
}

TEST_F(ActionTest, IsFoundAndStoppedByTag) {
    for (const int tag : {7, 7, 8, -1}) node->runAction(Delay::create(9))->setTag(tag);
    EXPECT_TRUE(node->hasAction(7));
    // The tag -1 means no tag: it is neither found nor stopped by it. Stopping 7 removes both of
    // that tag, which leaves two of the four.
    EXPECT_FALSE(node->hasAction(-1));
    node->stopAction(7);
    node->stopAction(-1);
    node->stopAction(99);
    EXPECT_EQ(node->actionCount(), 2u);
}
