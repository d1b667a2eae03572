#include <gtest/gtest.h>

#include "engine/action/Actions.h"
#include "engine/scene/Scheduler.h"
#include "tests/engine/Stage.h"

using namespace engine;

TEST(Engine, StepsActionsBeforeUpdatesAndStartsThoseOfAnUpdateInTheNextTurn) {
    Stage stage;
    std::string log;
    stage.scene()->scheduleOnce(
        [&](float) {
            log += 'u';
            stage.scene()->runAction(Call::create([&] { log += 'a'; }));
            stage.scene()->schedule([&](float) { log += 't'; }, "t");
        },
        "u", 0);
    stage.frame();
    EXPECT_EQ(log, "u");
    stage.frame();
    EXPECT_EQ(log, "uat");
}
