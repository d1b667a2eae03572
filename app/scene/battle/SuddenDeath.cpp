// How a championship's battle announces that it has gone on for too long.

#include "app/Voice.h"
#include "app/battle/Fight.h"
#include "app/parameter/master/PvpTables.h"
#include "app/parts/battle/BattleUI.h"
#include "app/scene/battle/Battle.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Audio.h"

namespace talvek::scene {

using parameter::master::PvpElapsedTurnEffect;

namespace {

constexpr auto CUT_IN = "ccbi/parts/eventBase/championship/animation/ChampionshipRuvoCutin.ccbi";
constexpr auto HUD_ICON = "ccbi/parts/eventBase/championship/PartsChampionshipBonusActivatingIcon.ccbi";
constexpr auto PERCENT_SIGN = "2d/eventBase/championship/battleAnimation/championship_anim_bonus_percent_text.png";
// Three digits are the most that LARGEST_NUMBER allows, and the percentage needs a fourth place
// for its sign.
constexpr int PERCENT_PLACES = 4, TURN_PLACES = 3, LARGEST_NUMBER = 999;
constexpr float DIGIT_WIDTH = 39;

constexpr int ANNOUNCER = 200801;
// "battle_011"
constexpr auto ANNOUNCEMENT = voice::Character(static_cast<int>(voice::Character::BATTLE) + 10);
constexpr float MUSIC_UNDER_SOUND = 0.7f;

// Clamping keeps the result between one and three digits: -5 gives {0}, 50 gives {5, 0} and 1200
// gives {9, 9, 9}. The list is therefore not empty for any input.
std::vector<int> digitsOf(int number) {
    std::vector<int> digits;
    for (const char digit : std::to_string(std::clamp(number, 0, LARGEST_NUMBER))) digits.push_back(digit - '0');
    return digits;
}

// From the left.
void showPercent(BuilderNode& cutIn, int row, int percent) {
    const std::vector<int> digits = digitsOf(percent);
    float left = 0;
    for (size_t place = 0; place < PERCENT_PLACES; ++place) {
        const std::string member = format("bonusNumber%d_%zu", row, place + 1);
        SceneNode* const sprite = cutIn.getVariable(member.c_str());
        if (!ASSERTED(sprite)) return;
        if (place == 0) left = sprite->getPositionX();
        sprite->setPositionX(left + place * DIGIT_WIDTH);
        // The sign takes the place right after the last digit. For 50, places 0 and 1 hold the
        // digits, place 2 the sign, and place 3 is hidden.
        sprite->setVisible(place <= digits.size());
        if (place < digits.size())
            cutIn.setSpriteTexture(
                member.c_str(), "2d/eventBase/championship/battleAnimation/championship_anim_bonus_%d_text.png", digits[place]);
        else if (place == digits.size())
            cutIn.setSpriteTexture(member.c_str(), std::string(PERCENT_SIGN));
    }
}

// From the right.
void showTurn(BuilderNode& cutIn, int turn) {
    std::vector<int> digits = digitsOf(turn);
    for (int place = TURN_PLACES; place >= 1; --place) {
        const std::string member = format("turnNumber%d", place);
        SceneNode* const sprite = cutIn.getVariable(member.c_str());
        if (!ASSERTED(sprite)) return;
        // Digits are taken from the back, so for turn 12 place 3 shows 2, place 2 shows 1, and
        // place 1 is hidden.
        sprite->setVisible(!digits.empty());
        if (digits.empty()) continue;
        cutIn.setSpriteTexture(member.c_str(), "2d/eventBase/championship/battleAnimation/championship_anim_timesup%d_text.png",
                               digits.back());
        digits.pop_back();
    }
}

}  // namespace

// The hook owns the moved list of steps, so it can be run long after this call has returned. When
// applyElapsedTurnEffect() returns null, nothing is announced.
Battle::Argument::Hook Battle::getDefaultExtraRuleFunc(std::vector<const PvpElapsedTurnEffect*> steps) {
    return [steps = std::move(steps)](Battle* scene) {
        if (const PvpElapsedTurnEffect* const step = scene->_fight->applyElapsedTurnEffect(steps)) scene->showSuddenDeath(*step);
    };
}

void Battle::showSuddenDeath(const PvpElapsedTurnEffect& step) {
    if (BuilderNode* const cutIn = BuilderNode::createFromFile(CUT_IN); ASSERTED(cutIn)) {
        cutIn->_callFuncCallback = [](SceneNode*) { voice::play(ANNOUNCEMENT, ANNOUNCER); };
        // Only the part above 100 is shown: a turnDamage of 150 reads as 50%, and anything below
        // 100 is clamped to 0%.
        showPercent(*cutIn, 1, step.turnDamage - 100);
        // Shows what is left after the decrease, so a rate of 30 reads as 70%.
        showPercent(*cutIn, 2, 100 - step.hpLimitDecreaseRate);
        showTurn(*cutIn, step.elapsedTurn);
        // The hold is set before the cut-in is handed over, so the callback that lifts it has the
        // last word. If the layout fails to load, no hold is set, and the icon and the sound still
        // follow.
        _stateHold = true;
        showCutIn(cutIn, [this] { _stateHold = false; });
    }
    SceneNode* const place = _ui->layout()->getVariable("suddenDeathNode");
    // A later step finds the icon already there and does not stack a second one.
    if (ASSERTED(place) && place->getChildrenCount() == 0)
        if (BuilderNode* const icon = BuilderNode::createFromFile(HUD_ICON)) place->addChild(icon);
    _ui->setSuddenDeathVisible(true);
    Audio::getInstance()->playAccentedSE("se_9001", MUSIC_UNDER_SOUND);
}

}  // namespace talvek::scene
