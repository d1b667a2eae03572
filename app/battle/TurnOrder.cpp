/*
 * Decides who acts next. `progressGauges` fills the gauges; `takeNextTurn` takes from the queue of
 * given turns, or else picks the living fighter with the fullest gauge once that has reached
 * GAUGE_MAX. `beginTurn` works on the owner set there, so it has to follow a `takeNextTurn` that
 * returned true. `obtainTurn` feeds the queue, where a fighter holds one place at most, and
 * `tryExtraTurn` uses it for turns won by runes.
 */
#include "app/battle/TurnOrder.h"

#include <cmath>

#include "app/battle/Fight.h"
#include "app/battle/Lists.h"

namespace talvek::battle {

using PassiveChance = Performances::PassiveChance;
using Timing = FighterState::MasterEffect::Timing;

namespace {

// Times the fighter's speed.
constexpr float GAUGE_A_TICK = 0.07f;
constexpr float EXTRA_TURN_DECAY = 0.55f;

}  // namespace

void TurnOrder::progressGauges(float seconds) {
    if (seconds <= 0) return;
    // Overrun carries on: a frame of 0.1 s leaves about -0.033 after its tick, so the next frame
    // ticks as well.
    _tickRemainder -= seconds;
    const bool isTick = _tickRemainder < 0;
    if (isTick) _tickRemainder += GAUGE_INCREMENT_SECONDS;
    for (FighterState* const fighter : _fight.getCharacters()) {
        if (!fighter->isAlive()) continue;
        fighter->resetTemporaryPower();
        _fight.performances.performPassiveSkill(*fighter, PassiveChance::GAUGE);
        if (isTick) fighter->progressGauge(GAUGE_A_TICK);
    }
}

bool TurnOrder::obtainTurn(FighterState* fighter) {
    if (std::find(_turnQueue.begin(), _turnQueue.end(), fighter) != _turnQueue.end()) return false;
    _turnQueue.push_back(fighter);
    return true;
}

bool TurnOrder::takeNextTurn() {
    FighterState* const queued = takeQueued();
    FighterState* const owner = queued ? queued : findFullGauge();
    if (!owner) return false;
    current = {owner, queued != nullptr};
    return true;
}

FighterState* TurnOrder::takeQueued() {
    while (!_turnQueue.empty()) {
        FighterState* const fighter = _turnQueue.front();
        _turnQueue.pop_front();
        if (!fighter->isAlive()) continue;
        fighter->fillGauge();
        fighter->showTag(true, "턴 획득", FighterState::TAG_RED);
        EffectivePower& runes = fighter->_effectivePower;
        // Only a turn won by runes lowers the chance: 40 becomes 22, then 12.1. A turn that came
        // by the gauge sets it back in `beginTurn`.
        if (std::exchange(runes.extraTurnTaken, false)) runes.extraTurnChance *= EXTRA_TURN_DECAY;
        return fighter;
    }
    return nullptr;
}

// Of equal ones the earlier.
FighterState* TurnOrder::findFullGauge() const {
    FighterState* fullest = nullptr;
    for (FighterState* const fighter : _fight.getCharacters())
        if (fighter->isAlive() && (!fullest || fighter->_power.gauge > fullest->_power.gauge)) fullest = fighter;
    return fullest && fullest->_power.gauge >= GAUGE_MAX ? fullest : nullptr;
}

bool TurnOrder::beginTurn() {
    FighterState& owner = *current.owner;
    inTurn = true;
    for (FighterState* const fighter : _fight.getCharacters()) {
        fighter->resetTemporaryPower();
        fighter->_damagedCount = 0;
    }
    if (!current.isQueued) owner._effectivePower.extraTurnChance = owner._effectivePower.extraTurnRate;
    current.canAction = owner.canAction();
    Group& group = _fight.getFriendGroupFor(owner);
    ++group.turnCount;
    ++group.turnCountInRound;
    _fight.view.onTurnCounted();

    owner.clearGauge();
    owner.clearStatusEffectFresh();
    _fight.performances.performPassiveSkill(owner, PassiveChance::PRE_TURN);
    owner.progressStatusEffect(Timing::TURN_START_FIRST);
    owner.progressStatusEffect(Timing::TURN_START);
    // By now the turn has been counted and the gauge emptied, even if the owner is dead.
    if (owner._power.hp <= 0) return false;

    _fight.performances.performPassiveSkill(owner, PassiveChance::TURN);
    // Such a turn has no end.
    if (!current.canAction) {
        owner.progressStatusEffect(Timing::TURN_END_FIRST);
        owner.progressStatusEffect(Timing::TURN_END);
    }
    return true;
}

// The exchange leaves null behind, so one taunt serves one turn.
void TurnOrder::takeProvoker() { current.provoker = std::exchange(current.owner->_provoker, nullptr); }

void TurnOrder::tryExtraTurn(FighterState& performer) {
    if (!performer.isAlive()) return;
    EffectivePower& runes = performer._effectivePower;
    // The flag is set only if the turn was queued. For a fighter who waits already, the win is
    // lost and this call leaves the flag alone.
    if (rollPercent() < std::ceil(runes.extraTurnChance) && obtainTurn(&performer)) runes.extraTurnTaken = true;
}

void TurnOrder::clear() {
    _turnQueue.clear();
    current = {};
}

void TurnOrder::forget(int side) {
    _turnQueue.remove_if([side](const FighterState* fighter) { return fighter->_side == side; });
    // The current turn is dropped whichever side its owner is on.
    current = {};
}

}  // namespace talvek::battle
