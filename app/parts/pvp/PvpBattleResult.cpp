/*
 * Shows how an arena battle ended for both sides and goes away at the first tap. init loads the
 * layout and fills in the player's side; the setters then add the opponent, the outcome and the
 * numbers before and after. The three number setters share showChange, which takes colour and
 * arrow from trendOf, so the two cannot disagree.
 */
#include "app/parts/pvp/PvpBattleResult.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/battleResult/Backdrop.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/action/Actions.h"
#include "engine/event/Listeners.h"
#include "engine/scene/Engine.h"
#include "engine/text/Label.h"

namespace talvek::parts {

namespace {

struct Trend {
    Color4B color;
    const char* arrow;
};

// A fall from 120 to 110 gives red and the "shortage" arrow, a rise from 120 to 135 gives green
// and "plus", and equal numbers give the dark colour and "minus".
Trend trendOf(int before, int after) {
    if (after < before) return {{197, 0, 0, 255}, "shortage"};
    if (after > before) return {{62, 125, 62, 255}, "plus"};
    return {{54, 50, 51, 255}, "minus"};
}

constexpr auto OUTCOME_ICON = "2d/home/pvp/pvp_icon_log_%s.png";

}  // namespace

bool PvpBattleResult::init() {
    if (!BuilderPart::init("ccbi/parts/pvp/PvpBattleResult.ccbi")) return false;
    const Size screen = Engine::getInstance()->visibleSize();
    layout()->getVariable("_backNode")->addChild(createBackdrop(screen.width / 2, screen.height / 2));

    layout()->setLabelText("userName", player().name);
    layout()->setLabelText("userLevel", "Lv.%d", player().state.level);
    if (const auto* const leader = player().getProduceLeader())
        layout()->getVariableAs<ThumbnailEventCharacter*>("userThumbnail")->setUserCharacter(leader);
    // The portraits must not react by themselves, as a tap anywhere is meant to close the result.
    for (const char* const name : {"userThumbnail", "enmeyThumbnail"})
        layout()->getVariableAs<ThumbnailEventCharacter*>(name)->_isTouchEnabled = false;

    addScreenTapListener(this, [this] {
        // The node may still be there for a moment after the first tap; the flag keeps a second
        // one from calling _closedCallback again.
        if (std::exchange(_isClosed, true)) return;
        runAction(RemoveSelf::create());
        call(_closedCallback);
    });
    return true;
}

void PvpBattleResult::setEnemyInfo(const std::string& name, int level, int characterId, int rarity) {
    layout()->setLabelText("enemyName", name);
    layout()->setLabelText("enemyLevel", "Lv.%d", level);
    const auto* const character = rules().findCharacterById(characterId);
    // An unknown id leaves the portrait as it was, but name and level are already shown.
    if (!character) return;
    auto* const thumbnail = layout()->getVariableAs<ThumbnailEventCharacter*>("enmeyThumbnail");
    thumbnail->setCharacter(character);
    // Set after the character, so that the given rarity is the one that stays. Zero or less means
    // none is given.
    if (rarity > 0) thumbnail->setRarity(rarity);
}

void PvpBattleResult::setUserRank(int before, int after) {
    showChange("userBeforeRank", "userAfterRank", "_userRankArrow", "장", before, after);
}

void PvpBattleResult::setUserRate(int before, int after) {
    showChange("userBeforeRate", "userAfterRate", "_userRateArrow", "", before, after);
}

void PvpBattleResult::setEnemyRate(int before, int after) {
    showChange("enemyBeforeRate", "enemyAfterRate", "_enemyRateArrow", "", before, after);
}

// The enemy's icon mirrors the player's: a win here is a loss there. Whatever is neither WIN nor
// LOSE shows as a draw on both sides.
void PvpBattleResult::setResult(BattleResultType type) {
    const bool isWon = type == BattleResultType::WIN, isLost = type == BattleResultType::LOSE;
    layout()->setSpriteTexture("_spriteUserResult", OUTCOME_ICON, isWon ? "win" : isLost ? "lose" : "draw");
    layout()->setSpriteTexture("_spriteEnemyResult", OUTCOME_ICON, isWon ? "lose" : isLost ? "win" : "draw");
}

void PvpBattleResult::setColoring(int before, int after, Label* label) { label->setTextColor(trendOf(before, after).color); }

void PvpBattleResult::showChange(const char* beforeLabel, const char* afterLabel, const char* arrow, const char* unit, int before,
                                 int after) {
    layout()->setLabelText(beforeLabel, "%d%s", before, unit);
    layout()->setLabelText(afterLabel, "%d%s", after, unit);
    // Only the number after the battle is coloured; the one before keeps the colour of the layout.
    setColoring(before, after, layout()->getVariableAs<Label*>(afterLabel));
    layout()->setSpriteTexture(arrow, "2d/common/13_icon/common_icon_arrow_%s.png", trendOf(before, after).arrow);
}

}  // namespace talvek::parts
