#pragma once

#include <gtest/gtest.h>

#include "app/parameter/master/Data.h"
#include "app/parts/NodeLoaders.h"
#include "app/scene/SceneManager.h"
#include "app/scene/TutorialManager.h"
#include "lib/cc/json/Json.h"
#include "tests/engine/Stage.h"
#include "tests/lib/ShippedAssets.h"

// A stage on which the game's parts work, played by a finger and the back key.
class PartsTest : public testing::Test {
protected:
    void SetUp() override {
        talvek::register_node_loader();
        talvek::scene::TutorialManager::getInstance()->_section = talvek::scene::TutorialManager::FINISHED;
    }

    void TearDown() override { talvek::parameter::master::Data::destroyInstance(); }
    // Master data from a JSON map of tables, each a list of rows.
    static void buildRules(const char* json) {
        talvek::parameter::master::Data::Tables tables;
        engine::VariantValue content = talvek::Json::valueFromStr(json);
        for (auto& [key, rows] : content.mutableMap()) tables[key] = std::move(rows);
        talvek::parameter::master::Data::getInstance()->build(std::move(tables));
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
