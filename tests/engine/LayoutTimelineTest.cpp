/*
 * Layouts are read from short inline texts, put on a stage whose frames the tests advance by hand,
 * and their named timelines checked for the values they write and the ends and calls they report.
 * `show` ties the node's end report to `ended` and adds the node to the scene; `run` writes the
 * beginning at once, while ends arrive in later frames. The first frame after `run` shows that
 * beginning and does not move the timeline on, so tests that count seconds spend one frame first.
 */
#include <gmock/gmock.h>

#include "engine/scene/Engine.h"
#include "engine/text/Label.h"
#include "tests/engine/LayoutFiles.h"
#include "tests/engine/Stage.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class LayoutTimelineTest : public LayoutFiles {
protected:
    // On stage, with its ends written down.
    LayoutNode* show(const std::string& text) {
        const auto root = read(text);
        // Set before the node joins the scene, because joining can already start a timeline, whose
        // end has to be written down too.
        root->onTimelineEnded = [this](const std::string& name) { ended.push_back(name); };
        stage.scene()->addChild(root);
        return root;
    }

    // Declared before the stage and thus destroyed after it: an end reported while the stage goes
    // down would still find its list.
    std::vector<std::string> ended;
    Stage stage;
};

TEST_F(LayoutTimelineTest, ALookIsSetAtOnceAndReportedAStepLater) {
    LayoutNode* const root = show(R"({"nodes": {"a": {"at": [1, 1]}}, "timelines": {
        "wide": {"tracks": {"a.at": [[0, [50, 60]]], "a.visible": [[0, false]]}}}})");
    root->timelines()->run("wide");
    EXPECT_EQ(root->member("a")->getPosition(), Vec2(50, 60));
    EXPECT_FALSE(root->member("a")->isVisible());
    EXPECT_THAT(ended, IsEmpty());
    // What code sets afterwards stays.
    root->member("a")->setPosition(7, 7);
    stage.frame();
    EXPECT_EQ(root->member("a")->getPosition(), Vec2(7, 7));
    EXPECT_THAT(ended, ElementsAre("wide"));
    stage.frames(3);
    EXPECT_THAT(ended, ElementsAre("wide"));
}

TEST_F(LayoutTimelineTest, TracksLeadFromKeyToKey) {
    LayoutNode* const root =
        show(R"({"size": [200, 100], "nodes": {"a": {"at": [10, 10]}, "t": {"text": ""}}, "timelines": {"in": {
        "length": 2, "tracks": {
            "a.move": [[0, [0, 40]], [1, [0, 0]]], "a.rotation": [[0, 0], [1, 100, "in"]], "a.scale": [[0, 1], [1, 3, "hold"]],
            "a.opacity": [[0.5, 100], [1, 200]], "t.color": [[0, "#000000"], [1, "#ff0064"]], "t.at": [[0, [0, 0]], [1, ["50%", "100%-10"]]]
        }}}})");
    SceneNode* const a = root->member("a");
    root->timelines()->run("in");
    EXPECT_EQ(a->getPosition(), Vec2(10, 50));
    EXPECT_EQ(a->getOpacity(), 100);
    stage.frame();  // shows the beginning
    // At 0.5 seconds half of the offset 40 is left, so y is 30; rotation eases in by the square,
    // 100 * 0.25; "hold" keeps the scale at 1 until its key. The colour is halfway to (255, 0,
    // 100), with 127.5 rounded up, and the label halfway to (50% of 200, 100 - 10), that is (100,
    // 90).
    stage.frame(0.5f);
    EXPECT_EQ(a->getPosition(), Vec2(10, 30));
    EXPECT_FLOAT_EQ(a->getRotation(), 25);
    EXPECT_EQ(a->getScale(), 1);
    EXPECT_EQ(a->getOpacity(), 100);
    EXPECT_EQ(root->member<Label>("t")->getTextColor(), Color4B(128, 0, 50));
    EXPECT_EQ(root->member("t")->getPosition(), Vec2(50, 45));
    stage.frame(0.75f);
    EXPECT_EQ(a->getPosition(), Vec2(10, 10));
    EXPECT_EQ(a->getScale(), 3);
    EXPECT_EQ(a->getOpacity(), 200);
    EXPECT_THAT(ended, IsEmpty());
    // At 1.25 seconds the tracks are past their last keys. A value that code sets now has to
    // survive until the end at 2.
    a->setOpacity(5);
    stage.frame(1);
    EXPECT_EQ(a->getOpacity(), 5);
    EXPECT_THAT(ended, ElementsAre("in"));
}

TEST_F(LayoutTimelineTest, WhoeverWaitsForAnEndHearsExactlyTheRightOnes) {
    LayoutNode* const root = show(R"({"timelines": {"long": 5, "loop": {"length": 0.1, "next": "loop"}}})");
    auto* const timelines = root->timelines();
    // An unknown name still reports an end, once, so that code waiting for it is not left hanging.
    timelines->run("nowhere");
    stage.frames(2);
    EXPECT_THAT(ended, ElementsAre("nowhere"));

    // A timeline that is cut off says nothing, a loop reports each round once the next one runs.
    ended.clear();
    timelines->run("long");
    stage.frame();
    timelines->run("loop");
    std::string running;
    root->onTimelineEnded = [&](const std::string& name) {
        ended.push_back(name);
        running = timelines->runningName();
    };
    // The first of the four frames shows the beginning; the other three complete a round of 0.1
    // seconds each, hence three reports.
    stage.frames(4, 0.1f);
    EXPECT_THAT(ended, ElementsAre("loop", "loop", "loop"));
    EXPECT_EQ(running, "loop");

    ended.clear();
    timelines->stop();
    stage.frames(3);
    EXPECT_THAT(ended, IsEmpty());
    EXPECT_EQ(root->actionCount(), 0u);
}

TEST_F(LayoutTimelineTest, AnEndMayChangeEverything) {
    constexpr auto TEXT = R"({"timelines": {"in": 0.1, "out": 0}})";
    LayoutNode* root = show(TEXT);
    // Starts the same one again, replaces itself, then removes the node.
    root->onTimelineEnded = [&](const std::string& name) {
        ended.push_back(name);
        // The outer function runs on after this assignment has replaced it and still reads its
        // captures, so its caller has to keep it alive until it returns.
        root->onTimelineEnded = [&](const std::string& again) {
            ended.push_back(again);
            // Removal may destroy the node; the weak pointer then turns null, and `root` does not
            // keep a stale address.
            WeakPtr<LayoutNode> gone = root;
            root->removeFromParent();
            root = gone;
        };
        root->timelines()->run("in");
    };
    root->timelines()->run("in");
    stage.frames(10);
    EXPECT_THAT(ended, ElementsAre("in", "in"));
    EXPECT_EQ(stage.scene()->getChildrenCount(), 0u);

    // Removed and destroyed while its timeline runs.
    ended.clear();
    root = show(TEXT);
    root->timelines()->run("in");
    root->removeFromParent();
    stage.frames(3);
    EXPECT_THAT(ended, IsEmpty());
}

// Calls go by time and not by their place in the text, where equal times keep the order of the
// text. "late" starts another timeline, which cuts this one off: "never", due at the same 0.2,
// must not come, nor the end of "in".
TEST_F(LayoutTimelineTest, CallsReachTheBuilderNodeInTheirTurn) {
    LayoutNode* const root =
        show(R"({"timelines": {"other": 9, "in": {"calls": [[0.2, "late"], [0, "early"], [0.2, "never"]]}}})");
    std::vector<std::string> called;
    root->onTimelineCall = [&](const std::string& function) {
        called.push_back(function);
        if (function == "late") root->timelines()->run("other");
    };
    root->timelines()->run("in");
    EXPECT_THAT(called, IsEmpty());
    stage.frame();
    EXPECT_THAT(called, ElementsAre("early"));
    stage.frame(1);
    EXPECT_THAT(called, ElementsAre("early", "late"));
    EXPECT_EQ(root->timelines()->runningName(), "other");
    EXPECT_THAT(ended, IsEmpty());
}

TEST_F(LayoutTimelineTest, TheDefaultTimelineStartsUnlessCodeRanAnother) {
    constexpr auto TEXT = R"({"nodes": {"a": "Node"}, "timelines": {
        "Default Timeline": {"tracks": {"a.opacity": [[0, 10]]}}, "look": {"tracks": {"a.opacity": [[0, 20]]}}}})";
    EXPECT_EQ(show(TEXT)->member("a")->getOpacity(), 10);

    const auto root = read(TEXT);
    // Run before the node is on stage. Joining the scene must then leave the default timeline
    // alone, or the opacity would be 10.
    root->timelines()->run("look");
    stage.scene()->addChild(root);
    EXPECT_EQ(root->member("a")->getOpacity(), 20);
    stage.frames(2);
    // Away and back.
    Engine::getInstance()->push(Scene::create());
    stage.frame();
    Engine::getInstance()->pop();
    stage.frame();
    EXPECT_TRUE(root->isOnStage());
    EXPECT_EQ(root->member("a")->getOpacity(), 20);
}

TEST_F(LayoutTimelineTest, ANodeThatCodePlacesMovesFromThere) {
    // A track with nothing before its dot moves the root of the layout itself.
    LayoutNode* const root = show(R"({"timelines": {"in": {"tracks": {".move": [[0, [-100, 0]], [1, [0, 0]]]}}}})");
    root->setPosition(50, 60);
    for (int i = 0; i < 2; i++) {
        // The second run begins while the node stands at (0, 60), halfway through the first. It
        // starts at (-50, 60) again, since the offset counts from the (50, 60) that code set and
        // not from the present place.
        root->timelines()->run("in");
        EXPECT_EQ(root->getPosition(), Vec2(-50, 60));
        stage.frame();
        stage.frame(0.5f);
        EXPECT_EQ(root->getPosition(), Vec2(0, 60));
    }
    stage.frame(0.5f);
    EXPECT_EQ(root->getPosition(), Vec2(50, 60));
}

}  // namespace
