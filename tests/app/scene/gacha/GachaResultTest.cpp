#include "app/scene/gacha/GachaResult.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/scene/SceneManager.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"

namespace talvek::scene {

using GachaResultTest = ScriptedScreenTest;

TEST_F(GachaResultTest, ADrawIsBookedThoughItsSceneHasGone) {
    sampleRules();
    willAnswer(R"({"um": {"fg": 70}, "bl": [], "rl": [{"gt": 11, "ci": 100301}]})");
    Manager::getInstance()->changeScene("GachaResult", GachaResult::Argument::create(), Manager::REPLACE);
    stage.frames(1);
    ASSERT_TRUE(dynamic_cast<GachaResult*>(stage.scene()));
    stage.show(Scene::create());
    ASSERT_TRUE(finish());
    EXPECT_EQ(player().freeGem, 70);
    EXPECT_TRUE(player().findProduceCharacter(100301));
}

}  // namespace talvek::scene
