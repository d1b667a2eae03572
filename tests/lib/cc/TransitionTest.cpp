/*
 * Fades from one scene to another and checks colours, callbacks, clocks and events on the way. The
 * fade hangs on the engine's notification node, outside both scenes, so it outlives the change
 * between them. Its first half covers the old scene, then the scene is replaced, and its second
 * half uncovers the new one. Each scene carries a Clock that shows which time reached it.
 */
#include <gtest/gtest.h>

#include "lib/cc/TransitionNode.h"
#include "tests/engine/GlStage.h"

using namespace talvek;

namespace {

constexpr float FRAME = 1 / 60.f;

// Remembers its updates.
class Clock : public SceneNode {
public:
    std::vector<float> updates;
    void update(float seconds) override { updates.push_back(seconds); }
};

// A white scene, and a blue one behind a red fade of 0.3 s.
class TransitionTest : public testing::Test {
protected:
    void SetUp() override {
        stage.engine->setNotificationNode(above);
        old->addChild(ColorLayer::create(Color4B::WHITE));
        next->addChild(ColorLayer::create({0, 0, 255}));
        for (Clock* clock : {oldClock.get(), nextClock.get()}) clock->startUpdate();
        old->addChild(oldClock);
        next->addChild(nextClock);
        stage.show(old);
        fade = TransitionNodeFade::create(0.3f, next, Color3B::RED);
    }
    void TearDown() override { stage.engine->setNotificationNode(nullptr); }

    GlStage stage;
    const RefPtr<SceneNode> above = SceneNode::create();
    const RefPtr<Scene> old = Scene::create(), next = Scene::create();
    const RefPtr<Clock> oldClock = RefPtr<Clock>::adopt(new Clock), nextClock = RefPtr<Clock>::adopt(new Clock);
    RefPtr<TransitionNodeFade> fade;
};

TEST_F(TransitionTest, TheSceneChangesUnderFullColour) {
    bool replaces = false, finished = false;
    fade->_beforeReplaceCallback = [&] { replaces = stage.scene() == old; };
    fade->_finishedCallback = [&] { finished = stage.dispatcher->isEnabled() && !fade->isOnStage(); };
    above->addChild(fade);
    // Forgets what the clock saw before the fade, so that the check below covers the fade alone.
    oldClock->updates.clear();

    stage.frames(4, FRAME);
    const Color4B half = GlStage::at(*stage.shot("", FRAME), 160, 284);
    EXPECT_EQ(half.r, 255);
    // Half the fade is 0.15 s or nine frames. Five have passed, so 4 / 9 of the white is left,
    // while red is full in both colours.
    EXPECT_NEAR(half.g, 255 * 4 / 9, 2);
    for (int i = 0; i < 60 && stage.scene() == old; ++i) stage.frame(FRAME);
    EXPECT_TRUE(replaces);
    // The old scene stands still from the moment the fade is there.
    EXPECT_TRUE(oldClock->updates.empty());
    // Even a frame of five seconds leaves the colour full, so a slow load can't swallow the second
    // half.
    EXPECT_EQ(GlStage::at(*stage.shot("", 5), 160, 284), Color4B::RED);
    // The time that the scene took to build is not its own.
    EXPECT_EQ(nextClock->updates, std::vector<float>{0});

    int frames = 0;
    for (; !finished && frames < 60; ++frames) stage.frame(FRAME);
    EXPECT_NEAR(frames, 11, 1);
    EXPECT_EQ(above->getChildrenCount(), 0u);
    EXPECT_EQ(GlStage::at(*stage.shot(), 160, 284), Color4B(0, 0, 255));
}

TEST_F(TransitionTest, NothingIsHeardMeanwhile) {
    int heard = 0;
    const RefPtr<CustomListener> news = CustomListener::create("news", [&](Event*) { ++heard; });
    const RefPtr<TouchListener> touches = TouchListener::create();
    touches->onTouchBegan = [&](Touch*, Event*) { return ++heard, false; };
    stage.dispatcher->add(news);
    stage.dispatcher->add(touches);
    above->addChild(fade);
    stage.dispatcher->dispatch("news");
    // As the button does whose report began the change.
    stage.dispatcher->setEnabled(true);
    stage.tap({10, 10});
    stage.frames(30, FRAME);
    EXPECT_EQ(heard, 0);
    stage.dispatcher->dispatch("news");
    stage.tap({10, 10});
    EXPECT_EQ(heard, 2);
    // Added without a node, the listeners would not leave with one, and their callbacks refer to
    // the local count.
    stage.dispatcher->remove(news);
    stage.dispatcher->remove(touches);
}

}  // namespace
