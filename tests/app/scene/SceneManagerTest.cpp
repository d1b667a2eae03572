#include "app/scene/SceneManager.h"

#include <gtest/gtest.h>

#include "app/parts/NodeLoaders.h"
#include "app/scene/SceneBase.h"
#include "app/scene/TutorialManager.h"
#include "tests/engine/Stage.h"
#include "tests/lib/ShippedAssets.h"

namespace talvek::scene {

namespace {

constexpr int BACK_KEY = 6;

struct SceneManagerTest : testing::Test {
    ShippedAssets assets;
    Stage stage;
    Manager* const manager = Manager::getInstance();

    void SetUp() override {
        register_node_loader();
        TutorialManager::getInstance()->_section = TutorialManager::FINISHED;
        stage.engine->setNotificationNode(SceneNode::create());
        // Whatever an earlier test left in the history.
        for (int i = 0; i < 12; ++i) manager->returnScene();
        settle();
    }
    void TearDown() override { stage.engine->setNotificationNode(nullptr); }

    // Longer than a fade, and than the rest after a back key.
    void settle() { stage.frames(10); }
    void open(const char* name) {
        manager->changeScene(name);
        settle();
    }
    std::string running() const { return stage.scene()->getName(); }
    void pressBack() {
        stage.dispatcher->key(BACK_KEY, true);
        stage.dispatcher->key(BACK_KEY, false);
    }
};

}  // namespace

TEST_F(SceneManagerTest, FadesToTheSceneAndTellsWhenItIsReady) {
    bool couldTouch = false;
    manager->changeScene(
        "PvpTop", [&] { couldTouch = stage.dispatcher->isEnabled(); }, nullptr);
    stage.frame();
    EXPECT_NE(running(), "PvpTop");
    settle();
    EXPECT_EQ(running(), "PvpTop");
    EXPECT_TRUE(couldTouch);
}

TEST_F(SceneManagerTest, AnUnknownNameChangesNothing) {
    open("GuildTop");
    open("guildtop");
    EXPECT_EQ(running(), "GuildTop");
}

TEST_F(SceneManagerTest, AChangeLeavesNoPushedScenesBehind) {
    open("QuestTop");
    manager->pushScene("RuneTop");
    stage.frame();
    manager->pushScene("RuneEnhance");
    stage.frame();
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
    EXPECT_EQ(running(), "RuneTop") << "pressed too early";
    pressBack();
    stage.frame();
    EXPECT_EQ(running(), "QuestTop");
}

TEST_F(SceneManagerTest, ASceneThatCannotBeLeftSaysWhy) {
    open("Battle");
    dynamic_cast<Base*>(stage.scene())->setTransitionAllowed(false, "전투 중입니다");
    manager->pushScene("RuneTop");
    stage.frame();
    EXPECT_EQ(running(), "Battle");
    EXPECT_EQ(stage.engine->notificationNode()->getChildrenCount(), 1u) << "the floating text";
}

}  // namespace talvek::scene
