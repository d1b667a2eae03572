#pragma once

#include <gtest/gtest.h>

#include "app/parts/NodeLoaders.h"
#include "app/scene/SceneManager.h"
#include "app/scene/TutorialManager.h"
#include "tests/engine/Stage.h"
#include "tests/lib/ShippedAssets.h"

// A stage on which the game's parts work, played by a finger and the back key.
class PartsTest : public testing::Test {
protected:
    void SetUp() override {
        talvek::register_node_loader();
        talvek::scene::TutorialManager::getInstance()->_section = talvek::scene::TutorialManager::FINISHED;
    }

    // Longer than what opens, closes or bounces, and than the rest after a back key.
    void settle() { stage.frames(12); }
    void tap(const engine::SceneNode* node) {
        const engine::Rect box = node->worldBox();
        stage.tap({box.midX(), box.midY()});
    }
    void pressBack() {
        constexpr int BACK_KEY = 6;
        stage.dispatcher->key(BACK_KEY, true);
        stage.dispatcher->key(BACK_KEY, false);
    }

    ShippedAssets assets;
    Stage stage;
};
