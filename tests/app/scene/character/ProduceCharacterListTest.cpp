#include "app/scene/character/ProduceCharacterList.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/growth/ProduceCharacterEvolution.h"
#include "app/parts/mission/PopupMissionClearNext.h"
#include "app/parts/mission/PopupShortLoginBonus.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"

namespace talvek::scene {

namespace {

constexpr int SERIN = 100101, RELEASE_STONE = 1060003;

using ProduceCharacterListTest = ScriptedScreenTest;

}  // namespace

// The bonus closes the limit break's popup; what comes after the mission's news is the list's.
TEST_F(ProduceCharacterListTest, ALimitBreakWithALoginBonusAndAClearedMissionEndsOnTheCharactersPage) {
    sampleRules();
    stage.engine->setNotificationNode(SceneNode::create());
    player().produceCharacters.push_back(parameter::user::ProduceCharacter::create(SERIN));
    player().produceCharacters.front()->rarityType = 3;
    player().addItem(RELEASE_STONE, 30);
    player().coin = 45000;
    stage.show(make<ProduceCharacterList>());

    press("evolution");
    press("decide");
    willAnswer(R"({"characterLoginBonus": {"ci": 100101, "lbi": 3, "di": 1}, "asm": [{"smgi": 1, "smi": 1}]})");
    answer(ButtonType::Right);
    ASSERT_TRUE(finish());
    stage.frames(100);
    answer(ButtonType::Center);
    stage.frames(30);
    ASSERT_TRUE(find<parts::PopupShortLoginBonus>());
    press("_decideBtn");
    stage.frames(30);
    EXPECT_FALSE(find<parts::ProduceCharacterEvolution>());
    ASSERT_TRUE(find<parts::PopupMissionClearNext>());
    press("_partsButtonNext");
    press("_buttonClose");
    EXPECT_EQ(stage.scene()->getName(), "ProduceCharacterDetail");
    parameter::user::Data::destroyInstance();
}

}  // namespace talvek::scene
