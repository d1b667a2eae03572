#pragma once

#include <gtest/gtest.h>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/NodeLoaders.h"
#include "app/scene/SceneManager.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "lib/cc/json/Json.h"
#include "tests/app/Finger.h"

// For parts that need no server.
class PartsTest : public testing::Test, public Finger {
protected:
    // The parts go before the test's own members, to which they may point.
    void TearDown() override { stage.show(engine::Scene::create()); }

    // Master data from a JSON map of tables, each a list of rows.
    static void buildRules(const char* json) {
        talvek::parameter::master::Data::Tables tables;
        engine::VariantValue content = talvek::Json::valueFromStr(json);
        for (auto& [key, rows] : content.mutableMap()) tables[key] = std::move(rows);
        talvek::rulesToBuild().build(std::move(tables));
    }
};
