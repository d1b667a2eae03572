/*
 * Builds small scenes and checks what the node helpers do to them: layout in rows and columns,
 * touches held off, a clock of a node's own, and events kept back while the dispatcher is off. The
 * layout checks read positions at once, the others need a Stage. Where something must not happen,
 * the test then brings it about, so a dead listener can't pass for a blocked one.
 */
#include "lib/cc/NodeUtil.h"

#include <gtest/gtest.h>

#include "engine/scene/Scheduler.h"
#include "tests/engine/Stage.h"

namespace talvek {
namespace {

SceneNode* box(float width, float height) {
    SceneNode* const node = SceneNode::create();
    node->setContentSize({width, height});
    node->setAnchor({0.5f, 0.5f});
    return node;
}

TEST(NodeUtil, RowsAndColumnsTakeScaledNodes) {
    SceneNode *const first = box(40, 20), *const second = box(30, 50);
    second->setScale(2, 1);
    // Widths count as scaled: 40 + 10 + 30 * 2 = 110, and the second middle lies at 50 + 60 / 2 =
    // 80.
    SceneNode* const row = NodeUtil::createHorizontalLayer({first, second}, 50, 10, NodeUtil::ALIGN_MIDDLE);
    EXPECT_EQ(row->getContentSize(), Size(110, 50));
    EXPECT_EQ(first->getPosition(), Vec2(20, 25));
    EXPECT_EQ(second->getPosition(), Vec2(80, 25));
    NodeUtil::alignNodesHorizontal({first}, 50, 10, NodeUtil::ALIGN_TOP);
    EXPECT_EQ(first->getPosition(), Vec2(20, 40));

    // A column grows upwards from its first node: 20 + 5 + 50 = 75, with middles at 10 and at 25 +
    // 25 = 50.
    SceneNode* const column = NodeUtil::createVerticalLayer({first, second}, 100, 5, NodeUtil::ALIGN_CENTER);
    EXPECT_EQ(column->getContentSize(), Size(100, 75));
    EXPECT_EQ(first->getPosition(), Vec2(50, 10));
    EXPECT_EQ(second->getPosition(), Vec2(50, 50));
    // Three nodes have only two gaps between them: 3 * 20 + 2 * 5 = 70.
    EXPECT_EQ(NodeUtil::culculateVerticalLayerSize(first, 3, 100, 5), Size(100, 70));
}

TEST(NodeUtil, NothingBelowATouchGuardIsTouched) {
    Stage stage;
    int touches = 0;
    TouchListener* const below = TouchListener::create();
    below->onTouchBegan = [&](Touch*, Event*) { return ++touches > 0; };
    stage.dispatcher->add(below, stage.scene());

    // The test adds the guard nowhere itself; it works from its creation until it is removed from
    // its parent.
    SceneNode* const guard = NodeUtil::createTouchGuard();
    stage.tap({10, 10});
    EXPECT_EQ(touches, 0);
    guard->removeFromParent();
    stage.tap({10, 10});
    EXPECT_EQ(touches, 1);
}

TEST(NodeUtil, AnIndependentClockWaitsForItsOwner) {
    Stage stage;
    SceneNode* const node = SceneNode::create();
    stage.scene()->addChild(node);
    NodeUtil::setIndependentScheduler(node);
    int calls = 0;
    node->schedule([&](float) { ++calls; }, "count");
    stage.frames(3);
    EXPECT_EQ(calls, 0);
    node->getScheduler()->update(0.1f);
    EXPECT_EQ(calls, 1);
}

TEST(NodeUtil, AnEventWaitsForTheDispatcher) {
    Stage stage;
    int calls = 0;
    stage.dispatcher->add(CustomListener::create("news", [&](Event*) { ++calls; }), stage.scene());
    const auto event = std::make_shared<Event>();
    event->name = "news";
    stage.dispatcher->setEnabled(false);
    NodeUtil::dispatchEvent(stage.scene(), event, "key");
    stage.frames(15);
    EXPECT_EQ(calls, 0);
    stage.dispatcher->setEnabled(true);
    stage.frames(30);
    EXPECT_EQ(calls, 1);
    // With the dispatcher on, the event arrives within the call, without a frame.
    NodeUtil::dispatchEvent(stage.scene(), event, "key");
    EXPECT_EQ(calls, 2);
}

}  // namespace
}  // namespace talvek
