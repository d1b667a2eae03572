#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/rune/PopupCheckRune.h"
#include "app/parts/rune/RuneChoosers.h"
#include "app/parts/rune/RuneInstaller.h"
#include "app/scene/SceneManager.h"
#include "app/scene/character/BattleCharacterDetail.h"
#include "app/scene/rune/RuneEnhance.h"
#include "app/scene/rune/RuneTop.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"

namespace talvek::scene {

namespace {

using parameter::user::BattleCharacter;
using parameter::user::Rune;

// Through the chat, a comment or a mission the player can open pages twice, and dismiss fighters and sell runes on the upper
// ones. He has the fighters 1 and 2; of the runes 1 to 4, all for the first slot, fighter 1 wears the first.
class ComingBackTest : public ScriptedScreenTest {
protected:
    void SetUp() override {
        ScriptedScreenTest::SetUp();
        stage.engine->setNotificationNode(SceneNode::create());
        for (int id = 1; id <= 2; ++id) {
            auto fighter = std::make_unique<BattleCharacter>(&sampleRules().getCharacters()[size_t(id)], 40);
            fighter->userBattleCharacterId = id;
            player().battleCharacters.push_back(std::move(fighter));
        }
        for (int id = 1; id <= 4; ++id) {
            auto rune = std::make_shared<Rune>();
            rune->userRuneId = id;
            rune->master = rules().findRuneById(102);
            rune->positionNo = Rune::TOP_LEFT;
            player().runes.addRune(std::move(rune));
        }
        fighter(1)->equipRune(1);
    }
    void TearDown() override {
        ScriptedScreenTest::TearDown();
        parameter::user::Data::destroyInstance();
    }

    static BattleCharacter* fighter(int64_t id) { return player().findBattleCharacterById(id); }
    static void dismiss(int64_t id) {
        fighter(id)->clearRune();
        player().removeBattleCharacterById(id);
    }
    std::string running() const { return stage.scene()->getName(); }

    // On another page above.
    void meanwhile(const std::function<void()>& happens) {
        settle();
        stage.engine->push(Scene::create());
        settle();
        happens();
        stage.engine->pop();
        settle();
    }
};

}  // namespace

TEST_F(ComingBackTest, APageClosesWhenItsFighterOrItsRuneHasGone) {
    BattleCharacterDetail::pushScene(1, player().auth.userId);
    stage.frame();
    RuneTop::pushScene(1);
    stage.frame();
    RuneEnhance::pushScene(fighter(1)->runeSlots[0].get());
    meanwhile([] { dismiss(2); });
    EXPECT_EQ(running(), "RuneEnhance");
    meanwhile([] {
        fighter(1)->releaseRune(Rune::TOP_LEFT);
        player().removeRune(1);
    });
    EXPECT_EQ(running(), "RuneTop");
    meanwhile([] { dismiss(1); });
    EXPECT_EQ(running(), "") << "the fighter's own page, too";
}

TEST_F(ComingBackTest, TheListOfRunesForgetsWhatWasSoldOrPutOn) {
    RuneTop::pushScene(1);
    settle();
    press("t0");
    const auto* const installer = find<parts::RuneInstaller>();
    ASSERT_TRUE(installer);
    press(installer->getThumbnailEditRune(0, 1));
    const int64_t chosen = installer->getOperationList().at(0).userRuneId;
    meanwhile([chosen] { player().removeRune(chosen); });
    EXPECT_TRUE(installer->getOperationList().empty());
    EXPECT_FALSE(installer->getThumbnailEditRune(0, 3)) << "two are left";

    press(installer->getThumbnailEditRune(0, 1));
    meanwhile([other = installer->getOperationList().at(0).userRuneId] { fighter(2)->equipRune(other); });
    EXPECT_TRUE(installer->getOperationList().empty());
}

TEST_F(ComingBackTest, ARunesPopupClosesWhenTheRuneIsNoLongerWorn) {
    auto* const popup = parts::PopupCheckRune::create();
    popup->setUserRune(fighter(1)->runeSlots[0].get());
    popup->open();
    meanwhile([] {});
    EXPECT_TRUE(find<parts::PopupCheckRune>());
    meanwhile([] { fighter(1)->releaseRune(Rune::TOP_LEFT); });
    EXPECT_FALSE(find<parts::PopupCheckRune>());
}

}  // namespace talvek::scene
