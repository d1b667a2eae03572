/*
 * Checks nodes built from a layout text: access to their members, the order of their timelines,
 * and the listener that ties handlers to controls. The layout comes from memory through
 * fromText(). Timelines advance with the stage's frames, so a test lets enough of them pass to
 * reach an end. The timelines last 0.1 seconds and the frames 0.05.
 */
#include "lib/cc/BuilderNode.h"

#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

#include <cstring>

#include "app/parts/NodeLoaders.h"
#include "engine/text/Label.h"
#include "lib/cc/ControlEventListener.h"
#include "tests/ExpectedAssertion.h"
#include "tests/engine/Stage.h"

using namespace talvek;

namespace {

BuilderNode* fromText(const char* text) {
    // The loaders must be known before the layout is read, as it is they who make its nodes.
    register_node_loader();
    return BuilderNode::createFromData(std::make_shared<ByteBuffer>(text, std::strlen(text)), "test");
}

constexpr auto TWO_TIMELINES = R"({"nodes": {"_label": {"text": ""}}, "timelines": {"a": 0.1, "b": 0.1}})";

}  // namespace

TEST(BuilderNode, FillsItsMembers) {
    Stage stage;
    BuilderNode* const node = fromText(TWO_TIMELINES);
    ASSERT_TRUE(node);
    node->setLabelText("_label", "%d/%d", 3, 5);
    EXPECT_EQ(node->getVariableAs<Label*>("_label")->getString(), "3/5");
    // An unknown member is reported as a test failure that names the layout, here "test", whereas
    // the plain getters below quietly return null.
    EXPECT_NONFATAL_FAILURE(node->setLabelText("_absent", std::string("x")), "test has no fitting member \"_absent\"");
    EXPECT_EQ(node->getVariable("_absent"), nullptr);
    EXPECT_TRUE(node->getCustomProperty("absent").isNull());
}

TEST(BuilderNode, ReservedTimelinesFollowOneAnother) {
    Stage stage;
    const RefPtr<BuilderNode> node = fromText(TWO_TIMELINES);
    stage.scene()->addChild(node);
    node->reserveAnimation("a");
    node->reserveAnimation("b");
    // Nothing was playing, so the first reserved timeline started at once and the second waits for
    // its end.
    EXPECT_EQ(node->getLastPlayAnimationName(), "a");
    stage.frames(3, 0.05f);
    EXPECT_EQ(node->getLastPlayAnimationName(), "b");
    // By now "b" is running. The node leaves its parent when that ends, within the 0.2 seconds
    // below, and the reference held here keeps it valid for the last check.
    node->autoReleaseWithAnimation();
    stage.frames(4, 0.05f);
    EXPECT_EQ(node->getParent(), nullptr);
}

TEST(BuilderNode, AnEndMayStartTheNextTimelineAndDestroyTheNode) {
    Stage stage;
    // Unlike above, the test holds no reference, so the removal in the callback may destroy the
    // node while it is still reporting the end.
    BuilderNode* const node = fromText(TWO_TIMELINES);
    stage.scene()->addChild(node);
    int ends = 0;
    node->_animationCompletedCallback = [&](const std::string& name) {
        ++ends;
        if (name == "a")
            node->runAnimation("b");
        else
            node->removeFromParent();
    };
    node->runAnimation("a");
    stage.frames(10, 0.05f);
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(stage.scene()->getChildrenCount(), 0u);
}

TEST(BuilderNode, ControlsCallTheFirstHandlerUntilItIsReplacedOrRemoved) {
    Stage stage;
    const RefPtr<Control> control = Control::create();
    std::string heard;
    {
        ControlEventListener listener;
        listener.add(control, [&](Control*, Control::EventType) { heard += "a"; });
        // A second add() for the same control and event changes nothing, so "b" is never heard;
        // set() does replace the handler.
        listener.add(control, [&](Control*, Control::EventType) { heard += "b"; });
        control->sendEvent(Control::TouchUpInside);
        listener.set(control, [&](Control*, Control::EventType) { heard += "c"; });
        control->sendEvent(Control::TouchUpInside);
        // The handlers were added without naming an event and answer to TouchUpInside, so this one
        // passes unheard.
        control->sendEvent(Control::TouchDown);
    }
    // The listener is gone with its scope and has taken its handlers along.
    control->sendEvent(Control::TouchUpInside);
    EXPECT_EQ(heard, "ac");
    EXPECT_TRUE(control->isPaused());
}
