/*
 * Shows a battle preparation with a given deck, removes fighters from the player's data and checks
 * what the deck and the picker still hold. The fixture owns the set-up: it fills the player with
 * fighters, builds the node for a mode and writes the deck as a string of ids. Fighters are
 * dismissed while another scene covers the preparation, so the tests see what it does on its
 * return. The supporters' tab is checked by counting the requests it sends.
 */
#include "app/parts/battlePreparation/BattlePreparation.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"

namespace talvek::parts {

namespace {

using parameter::user::BattleCharacter;
using Mode = BattlePreparation::ModeType;

constexpr int SLOTS = 4;

// The player has the fighters 1 to 4.
class BattlePreparationTest : public ScriptedScreenTest {
protected:
    void SetUp() override {
        ScriptedScreenTest::SetUp();
        // The id also picks the character from the sample rules, so the four fighters are
        // different characters.
        for (int id = 1; id <= 4; ++id) player().battleCharacters.push_back(create(id));
    }
    void TearDown() override {
        ScriptedScreenTest::TearDown();
        // The base class is torn down first; the player's data goes last, since it owns the
        // fighters that a deck points to.
        appData().forgetPlayer();
        parameter::user::Data::destroyInstance();
    }

    static std::unique_ptr<BattleCharacter> create(int64_t id) {
        auto fighter = std::make_unique<BattleCharacter>(&sampleRules().getCharacters()[size_t(id)], 40);
        fighter->userBattleCharacterId = id;
        return fighter;
    }
    static BattleCharacter* own(int64_t id) { return player().findBattleCharacterById(id); }

    BattlePreparation* show(Mode mode) {
        auto* const preparation = BattlePreparation::createWithMode(mode, nullptr);
        preparation->setupSlot(SLOTS, 1, mode == Mode::QUEST, false, false, false);
        stage.scene()->addChild(preparation);
        return preparation;
    }
    // As the player sees the deck, who leads first.
    static std::string deckOf(const BattlePreparation& preparation) {
        std::string ids;
        for (int slot = 0; slot < SLOTS; ++slot) {
            const auto* const shown = preparation.getMyCharacterThumbnail(slot)->getThumnailCharacterInfo();
            ids += shown ? std::to_string(shown->userBattleCharacterId) : "-";
        }
        return ids;
    }
    // On another page above.
    void dismissMeanwhile(int64_t id) {
        settle();
        // An empty scene covers the preparation while the fighter is removed. The preparation has
        // to notice the loss when the pop brings it back, as nothing here tells it.
        stage.engine->push(Scene::create());
        settle();
        player().removeBattleCharacterById(id);
        stage.engine->pop();
        settle();
    }
};

}  // namespace

TEST_F(BattlePreparationTest, WhoIsDismissedMeanwhileLeavesTheDeckAndThePicker) {
    const auto supporter = create(9);
    supporter->ownerType = BattleCharacter::FOLLOWED;
    auto* const preparation = show(Mode::QUEST);
    preparation->setDeck({own(1), supporter.get(), own(2), own(3)});
    preparation->open();
    dismissMeanwhile(2);
    // The slot of fighter 2 stays empty on the screen, while the deck made for the battle closes
    // the gap.
    EXPECT_EQ(deckOf(*preparation), "19-3");
    EXPECT_EQ(preparation->makePlayerDeck(), (BattleDeck{own(1), supporter.get(), own(3)}));

    press(preparation->getMyCharacterThumbnail(0));
    dismissMeanwhile(3);
    // Of fighters 1 to 4 the player still owns 1 and 4, so the picker's thumbnails end after index
    // 1.
    EXPECT_TRUE(preparation->getSlotThumbnail(1)->getThumnailCharacterInfo());
    EXPECT_FALSE(preparation->getSlotThumbnail(2)->getThumnailCharacterInfo());
    back();
    // With 2, 3 and 1 gone, only the supporter is left, and he is taken out as well.
    dismissMeanwhile(1);
    EXPECT_EQ(deckOf(*preparation), "----") << "a supporter doesn't fight alone";
}

TEST_F(BattlePreparationTest, OnlyARefusalLetsTheSupportersTabAskAgainWithinFiveSeconds) {
    player().followListLoaded = true;
    auto* const preparation = show(Mode::QUEST);
    preparation->setDeck({own(1)});
    preparation->open();
    press(preparation->getMyCharacterThumbnail(0));
    // Goes to the left tab first, so that the right one is opened anew and has a reason to ask.
    const auto openTab = [this] {
        trigger(find("leftBtn"));
        trigger(find("rightBtn"));
        ASSERT_TRUE(finish());
    };
    willAnswer(R"({"httpStatus": 500})");
    openTab();
    // The notice of the failure and the refused request are cleared away, so that the counts below
    // start from zero.
    notices.clear();
    settle();
    sent.clear();
    openTab();
    // Nobody helps.
    openTab();
    // The first opening after the refusal asked at once; the second came too soon after an answer
    // and sent nothing. The 60 frames below carry the time past the wait, which allows one more
    // request.
    EXPECT_EQ(sent.size(), 1u);
    stage.frames(60);
    openTab();
    EXPECT_EQ(sent.size(), 2u);
}

TEST_F(BattlePreparationTest, TheNextFighterLeadsAnArenaDeckWhoseFirstIsNoMore) {
    appData().setPvpDeck({own(1), own(2), nullptr, own(3)}, 0);
    player().removeBattleCharacterById(1);
    auto* const preparation = show(Mode::VERSUS);
    preparation->setPvpCharacterDeck(0);
    // Fighter 1 was still there when the deck was stored. Here the gaps close and the others move
    // up, unlike in the quest deck above: 1, 2, empty, 3 becomes 2, 3.
    EXPECT_EQ(deckOf(*preparation), "23--");
}

}  // namespace talvek::parts
