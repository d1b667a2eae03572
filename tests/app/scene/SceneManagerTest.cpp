/*
 * Exercises the scene manager with real fades, pushes and back keys, but with bare scenes
 * registered in place of the heavy ones. SetUp swaps the generators in the store and TearDown puts
 * the former ones back, since the store outlives a test. Results are read from the running scene's
 * name, the engine's scene count and whether touches are enabled.
 */
#include "app/scene/SceneManager.h"

#include <gtest/gtest.h>

#include "app/parts/NodeLoaders.h"
#include "app/scene/SceneBase.h"
#include "app/scene/SceneStore.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "lib/cc/BuilderNode.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/parts/PartsTest.h"

// Only with the sanitizer.
extern "C" size_t __attribute__((weak)) __sanitizer_get_current_allocated_bytes();

namespace talvek::scene {

namespace {

// The function is declared weak, so its address is null when no sanitizer is linked. The result is
// then 0, and the memory check at the end compares 0 with 10000.
size_t allocatedBytes() { return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : 0; }

struct SceneManagerTest : PartsTest {
    Manager* const manager = Manager::getInstance();

    std::map<std::string, Store::Generator> realScenes;

    // Bare scenes stand in for those that would need a player and a server.
    void SetUp() override {
        stage.engine->setNotificationNode(SceneNode::create());
        // exchange() hands back the generator it replaces, which is kept under the scene's name
        // for TearDown.
        for (const char* const name : {"Battle", "GuildTop", "Home", "PvpTop", "QuestTop", "RuneEnhance", "RuneTop"})
            realScenes[name] = Store::getInstance()->exchange(name, [] { return make<Base>(); });
    }
    void TearDown() override {
        for (const auto& [name, generator] : realScenes) Store::getInstance()->exchange(name, generator);
        PartsTest::TearDown();
    }

    void open(const char* name) {
        manager->changeScene(name);
        settle();
    }
    std::string running() const { return stage.scene()->getName(); }
};

}  // namespace

TEST_F(SceneManagerTest, FadesToTheSceneAndTellsWhenItIsReady) {
    bool couldTouch = false;
    manager->changeScene(
        "PvpTop", [&] { couldTouch = stage.dispatcher->isEnabled(); }, nullptr);
    stage.frame();
    // One frame in, the fade is still running and the old scene is still current.
    EXPECT_NE(running(), "PvpTop");
    settle();
    EXPECT_EQ(running(), "PvpTop");
    EXPECT_TRUE(couldTouch);
}

TEST_F(SceneManagerTest, AnUnknownNameChangesNothing) {
    open("GuildTop");
    const ExpectedAssertion badInput;
    // Names are matched with their case, so this one is unknown. The guard above expects the
    // assertion that it raises.
    open("guildtop");
    EXPECT_EQ(running(), "GuildTop");
}

TEST_F(SceneManagerTest, AChangeLeavesNoPushedScenesBehind) {
    open("QuestTop");
    manager->pushScene("RuneTop");
    stage.frame();
    manager->pushScene("RuneEnhance");
    stage.frame();
    // QuestTop and the two scenes pushed on top of it make three. The change to Home must clear
    // the whole stack, not just replace its top.
    EXPECT_EQ(stage.engine->sceneCount(), 3u);
    open("Home");
    EXPECT_EQ(stage.engine->sceneCount(), 1u);
    EXPECT_EQ(running(), "Home");
}

TEST_F(SceneManagerTest, TheBackKeyReturnsFromAPushedSceneAndThenRests) {
    open("QuestTop");
    manager->pushScene("RuneTop");
    stage.frame();
    manager->pushScene("RuneEnhance");
    stage.frame();
    pressBack();
    stage.frame(0.3f);
    EXPECT_EQ(running(), "RuneTop");
    pressBack();
    stage.frame(0.3f);
    // The second press comes 0.3 seconds after the first return and is ignored; the third, another
    // 0.3 seconds later, works. This keeps a quick double press from leaving two scenes.
    EXPECT_EQ(running(), "RuneTop") << "pressed too early";
    pressBack();
    stage.frame();
    EXPECT_EQ(running(), "QuestTop");
}

TEST_F(SceneManagerTest, APushedSceneReturnsWithoutABackKeyHandlerOfItsOwn) {
    // The reference keeps the lower scene alive, so the later comparison cannot meet a new scene
    // at the same address.
    const RefPtr<Scene> below = stage.scene();
    manager->pushScene("RuneTop");
    stage.frame();
    ASSERT_NE(stage.scene(), below);
    // The qualified call runs the base class's handler even where a subclass overrides it.
    dynamic_cast<Base&>(*stage.scene()).Base::onBackKeyEventRecieved();
    stage.frame();
    EXPECT_EQ(stage.scene(), below);
}

TEST_F(SceneManagerTest, ASceneThatCannotBeLeftSaysWhy) {
    Base* const scene = make<Base>();
    stage.show(scene);
    scene->setTransitionAllowed(false, "전투 중입니다");
    manager->pushScene("RuneTop");
    stage.frame();
    EXPECT_EQ(stage.scene(), scene);
    EXPECT_EQ(stage.engine->notificationNode()->getChildrenCount(), 1u) << "the floating text";
}

TEST_F(SceneManagerTest, TwoHundredChangesLeaveNothingBehind) {
    const auto visit = [this](int round) {
        open("QuestTop");
        manager->pushScene("RuneTop");
        stage.frame();
        // Varies the depth and the way out: round 1 pushes two scenes and goes back once, round 2
        // pushes one and goes back, round 3 pushes two and leaves them for the change to Home to
        // clear.
        if (round % 2) manager->pushScene("RuneEnhance");
        stage.frame();
        if (round % 3) pressBack();
        settle();
        open("Home");
    };
    size_t bytes = 0;
    for (int round = 0; round < 60; ++round) {
        visit(round);
        // Caches have filled by then.
        if (round == 5) bytes = allocatedBytes();
    }
    // Rounds 6 to 59 lie between the two measurements, so the allowance of 10000 bytes is about
    // 185 for each of those 54 rounds. A scene that leaked would exceed it.
    EXPECT_LE(allocatedBytes(), bytes + 10000);
    EXPECT_EQ(stage.engine->sceneCount(), 1u);
    EXPECT_EQ(stage.engine->notificationNode()->getChildrenCount(), 0u);
    EXPECT_TRUE(stage.dispatcher->isEnabled());
    bool isTouched = false;
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [&](Touch*, Event*) { return isTouched = true; };
    stage.dispatcher->add(listener, stage.scene());
    stage.tap({10, 10});
    EXPECT_TRUE(isTouched);
}

}  // namespace talvek::scene
