// Popups about characters, runes and what was won.

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/character/PopupCheckProduceCharacter.h"
#include "app/parts/character/PopupGetProduceCharacter.h"
#include "app/parts/comic/PopupReward.h"
#include "app/parts/popup/PopupLevelup.h"
#include "app/parts/produce/PopupProduceRestart.h"
#include "app/parts/pvp/PopupPvpReward.h"
#include "app/parts/rune/PopupCheckRune.h"
#include "app/parts/rune/RuneDetail.h"
#include "app/parts/talk/PopupSelectBattleCharacter.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "engine/text/Label.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::master::GiftType;
using parameter::master::Item;
using parameter::user::BattleCharacter;
using parameter::user::ProduceCharacter;
using parameter::user::Rune;

constexpr int SERIN = 100101;

parameter::master::Reward gift(GiftType type, int id, int count) {
    parameter::master::Reward reward;
    reward.giftType = type;
    reward.giftId = id;
    reward.count = count;
    return reward;
}

PopupFrame* createArenaReward(int titleId) {
    sampleRules();
    parameter::user::PvpReward reward;
    reward.pvpTitleId = titleId;
    // Title 1 is the case without a prize: its list of rewards stays empty.
    if (titleId > 1) reward.rewards = {gift(GiftType::ITEM, Item::GEM_ID, 30), gift(GiftType::COIN, 0, 5000)};
    auto* const popup = PopupPvpReward::create();
    popup->setPvpReward(&reward);
    return popup;
}

std::shared_ptr<Rune> createRune() {
    using parameter::master::BattleStatusType;
    using Calc = parameter::master::Rune::CalcType;
    auto rune = std::make_shared<Rune>();
    // Rune 305 has to be in the sample rules, as the rune takes its master data from there.
    rune->master = sampleRules().findRuneById(305);
    rune->userRuneId = 7;
    rune->plusCount = 3;
    rune->useFlag = true;
    rune->positionNo = Rune::TOP_MIDDLE;
    rune->mainOption = {BattleStatusType::ATTACK, Calc::FIXED, 320};
    rune->bonusOption = {BattleStatusType::SPEED, Calc::FIXED, 6};
    // Only the first two sub options are filled, the rest stay as they were constructed.
    rune->subOptions[0] = {BattleStatusType::HP, Calc::PERCENT, 12};
    rune->subOptions[1] = {BattleStatusType::DEFENSE, Calc::PERCENT, 8};
    return rune;
}

PopupFrame* createRunePopup(bool isOwn) {
    // The popup gets a bare pointer, so the rune is kept here beyond the end of this function. The
    // next call replaces it.
    static std::shared_ptr<Rune> rune;
    rune = createRune();
    rune->userId = isOwn ? 0 : 1;
    auto* const popup = PopupCheckRune::create();
    popup->setUserRune(rune.get());
    return popup;
}

PopupFrame* createGain(int characterId, int awakenCount) {
    // Kept for the same reason as the rune above: the popup is shown after this function has
    // returned and has only a pointer to the character.
    static std::unique_ptr<ProduceCharacter> character;
    sampleRules();
    character = ProduceCharacter::create(characterId);
    character->awakenCount = awakenCount;
    auto* const popup = PopupGetProduceCharacter::create();
    popup->setProduceCharacter(character.get());
    return popup;
}

// Adds fighters with the ids 1 to count behind those the player already has. All are the same
// character, so that a popup for SERIN can offer every one of them.
void addFighters(int count) {
    for (int i = 1; i <= count; ++i) {
        auto fighter = std::make_unique<BattleCharacter>(sampleRules().findCharacterById(SERIN), 10 * i);
        fighter->userBattleCharacterId = i;
        player().battleCharacters.push_back(std::move(fighter));
    }
}

const Sample SAMPLES[] = {
    {"PopupReward",
     [] {
         sampleRules();
         const auto reward = gift(GiftType::ITEM, Item::GEM_ID, 5);
         return PopupReward::create(&reward);
     }},
    {"PopupPvpReward", [] { return createArenaReward(5); }},
    {"PopupPvpReward, nothing won", [] { return createArenaReward(1); }},
    {"PopupCheckRune", [] { return createRunePopup(true); }},
    {"PopupCheckRune, another player's", [] { return createRunePopup(false); }},
    {"PopupGetProduceCharacter, new", [] { return createGain(SERIN, 0); }},
    {"PopupGetProduceCharacter", [] { return createGain(SERIN, 3); }},
    {"PopupGetProduceCharacter, last", [] { return createGain(SERIN, 10); }},
    {"PopupCheckProduceCharacter",
     [] {
         auto* const popup = PopupCheckProduceCharacter::create();
         popup->setCharacter(sampleRules().findCharacterById(SERIN), 0);
         return popup;
     }},
    {"PartsPopupSelectBattleCharacter",
     [] {
         // addFighters() only appends, so the user data starts anew here. Otherwise fighters left
         // from before would appear in the picture as well.
         parameter::user::Data::destroyInstance();
         addFighters(5);
         auto* const popup = PopupSelectBattleCharacter::create();
         popup->setCharacterId(SERIN);
         return popup;
     }},
    {"PopupProduceRestart", [] { return PopupProduceRestart::create(); }},
};

using RecordPopupsTest = ScriptedScreenTest;

}  // namespace

TEST_F(RecordPopupsTest, OnlyOnesOwnRuneHasButtons) {
    player().auth.userId = 5;
    const auto rune = createRune();
    // Counts the visible ones of the two buttons, so 2 is both and 0 is neither.
    const auto buttons = [](const PopupFrame* popup) {
        const auto* const detail = popup->content()->getVariableAs<RuneDetail*>("detail");
        return int(detail->getButtonNode(true)->isVisible()) + int(detail->getButtonNode(false)->isVisible());
    };
    // The player is 5. A popup set up by hand shows both buttons for owner 5 and none for owner 6,
    // while show() leaves them out even for the player's own rune.
    for (const int64_t owner : {5, 6}) {
        rune->userId = owner;
        auto* const popup = PopupCheckRune::create();
        popup->setUserRune(rune.get());
        EXPECT_EQ(buttons(popup), owner == 5 ? 2 : 0);
        EXPECT_EQ(buttons(PopupCheckRune::show(rune.get())), 0);
    }
    // The loop has left the rune with owner 6. Its buttons must still report the rune and the side
    // when they are triggered.
    std::string tapped;
    auto* const popup = PopupCheckRune::create();
    popup->setUserRune(rune.get());
    popup->setTappedButton(
        [&](const Rune& shown, bool isLeft) { tapped += std::to_string(shown.userRuneId) + (isLeft ? "L" : "R"); });
    for (const char* button : {"leftButton", "rightButton"})
        trigger(popup->content()->getVariableAs<RuneDetail*>("detail")->getVariable(button));
    // Rune 7 is told twice, first for the left button and then for the right one.
    EXPECT_EQ(tapped, "7L7R");
}

TEST_F(RecordPopupsTest, ARuneIsLookedUpWhereItIsKnown) {
    sampleRules();
    player().auth.userId = 5;
    // The rune is said to be the player's own, who doesn't have it. So it is sought in the
    // player's data and nothing opens.
    PopupCheckRune::showWithId(5, 7);
    EXPECT_FALSE(find<PopupCheckRune>());
    // The answer is queued before the request goes out. Its 6 and 7 are the ids asked for below,
    // and 305 is a rune of the sample rules.
    answers.push_back(VariantMap{{"userRune", VariantMap{{"ui", 6}, {"uri", 7}, {"ri", 305}, {"pn", 1}}}});
    PopupCheckRune::showWithId(6, 7);
    EXPECT_TRUE(finish());
    // The single request belongs to the other player's rune, so the search for one's own has not
    // asked the server.
    EXPECT_EQ(sent.size(), 1u);
    EXPECT_TRUE(find<PopupCheckRune>());
}

TEST_F(RecordPopupsTest, ATapChoosesAFighterOrNobody) {
    addFighters(5);
    auto* const popup = PopupSelectBattleCharacter::create();
    popup->setCharacterId(SERIN);
    popup->open();
    settle();
    const SceneNode* const area = popup->content()->getVariable("layer");
    // Gives the middle of a cell in a grid of four columns. Column 2 lies at 2.5 / 4 of the width;
    // row 0 is 50 below the upper edge and row 1 is 151 below it, as y grows upwards.
    const auto place = [&](int column, int row) {
        const Rect box = area->worldBox();
        return Vec2(box.minX() + box.size.width * (float(column) + 0.5f) / 4, box.maxY() - 50 - 101 * float(row));
    };
    // The first cell stands for nobody, so fighter 1 is in column 1 and fighter 5 in column 1 of
    // the second row. The tap on the empty place at column 3 of that row leaves 5 chosen, and the
    // first cell sets the choice back to 0.
    const struct {
        Vec2 point;
        int64_t id;
    } taps[] = {{place(2, 0), 2}, {place(1, 1), 5}, {place(3, 1), 5}, {place(0, 0), 0}};
    for (const auto& [point, id] : taps) {
        stage.tap(point);
        stage.frames(5);
        EXPECT_EQ(popup->getSelectedBattleCharacterId(), id);
    }
}

}  // namespace talvek::parts
