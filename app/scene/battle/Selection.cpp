// How a turn comes, and how its skill is chosen: by the player's hand or by the AI.

#include "app/3d/CharacterModel.h"
#include "app/AppData.h"
#include "app/battle/Ai.h"
#include "app/battle/Fight.h"
#include "app/battle/Lists.h"
#include "app/battle/Numbers.h"
#include "app/parts/battle/BattleTurnCursor.h"
#include "app/parts/battle/BattleUI.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/battle/Effects.h"
#include "lib/Assert.h"
#include "lib/adware/Analytics.h"

namespace talvek::scene {

using battle::ENEMY_SIDE;
using battle::PLAYER_SIDE;
using parameter::master::Element;

namespace {

// SELECT_BEGIN sets the turn up once, SELECT_CHOOSE asks for a choice in each call, and
// SELECT_INTERRUPTED marks that something was performed before the choice, so the skills must be
// offered again.
enum SelectStep { SELECT_BEGIN, SELECT_CHOOSE, SELECT_INTERRUPTED };

constexpr int MY_TURN_VOICE = 23;
constexpr float LOST_TURN_SECONDS = 0.7f;

void describe(SerializeableValue& entry, const battle::FighterState* fighter) {
    entry.set("cid", fighter->_data->master->characterId);
    // The total is worked out once and captured by value, so the nine figures belong to the same
    // moment.
    entry.setMap("power", [total = fighter->getTotalPower()](SerializeableValue& power) {
        const std::pair<const char*, float> values[] = {{"hp", total.hp},
                                                        {"gauge", total.gauge},
                                                        {"atk", total.attack},
                                                        {"def", total.defense},
                                                        {"spd", total.speed},
                                                        {"criHitRate", total.criticalHitRate},
                                                        {"criHitDamage", total.criticalHitDamage},
                                                        {"efHitRate", total.effectHitRate},
                                                        {"efResistance", total.effectResistance}};
        for (const auto& [key, value] : values) power.set(key, battle::truncated(value));
    });
    entry.setMapContainer("status", fighter->_statusEffects, [](SerializeableValue& status, const auto& effect) {
        status.set("type", static_cast<int>(effect->master->type));
        status.set("turns", effect->turns);
    });
}

// One attack skill with one possible target is enough. A fighter with an empty skill list gets
// false.
bool hasUsableSkill(battle::Fight& fight, const battle::FighterState& fighter) {
    for (const battle::Skill* const skill : fighter.getActiveAttackSkillList())
        if (!fight.getTargetCharacters(*skill).empty()) return true;
    return false;
}

}  // namespace

// --- Waiting

void Battle::stateWaitTurn(float seconds) {
    // Retiring is tested before defeat, so a player who retires with a fallen party is not sent to
    // the continue prompt.
    if (_fight->isRetiring()) return changeState(State::TURN_END);
    if (!_fight->groups[PLAYER_SIDE].hasAliveMember()) return changeState(State::WAIT_CONTINUE);
    addGameTime(seconds);
    effects().updateTargetFocus();

    battle::TurnOrder& turns = _fight->turns;
    turns.progressGauges(seconds);
    // Without a fighter ready the state stays as it is, and the next call moves the gauges on from
    // here.
    if (!turns.takeNextTurn()) return;
    Fighter& owner = *Fighter::of(turns.current.owner);
    offerDraw();
    // The others look at the owner, whose own gaze is released with null.
    for (Fighter* const fighter : _characters) fighter->watch(fighter == &owner ? nullptr : &owner);
    countDownDrops();
    // A turn that ends right here skips the selection, and with it the voice and the tracking.
    if (!turns.beginTurn()) return changeState(State::TURN_END);

    // A fighter who cannot act still goes on to SELECT_SKILL, where the lost turn is waited out
    // and passed.
    if (owner.canAction()) {
        owner.faceTo(getEnemyGroupFor(&owner).center);
        if (owner._side == PLAYER_SIDE && !owner.getModel()->isMonster() && !_ui->isAutoPlay())
            owner.playBattleVoice(MY_TURN_VOICE);
    }
    changeState(State::SELECT_SKILL);
    trackTurnGet();
}

void Battle::offerDraw() {
    const Argument& argument = _fight->argument;
    // With a drawTurnCount of 30 the button is due from a count of 30 on, not at 29. Zero or less
    // turns the offer off. A callback already set on the UI marks the offer as made, so the button
    // is not enabled again each turn.
    const bool isDue = argument.drawTurnCount > 0 && getTurnCountInRound() >= argument.drawTurnCount;
    if (!isDue || !argument.onDrawButton || _ui->_onDrawButton) return;
    _ui->enableDrawButton(true);
    _ui->_onDrawButton = [this] {
        if (SceneNode* const prompt = call(_fight->argument.onDrawButton, this)) addChild(prompt);
    };
}

void Battle::onTurnCounted() { call(_fight->argument.extraRuleFunc, this); }

void Battle::trackTurnGet() const {
    SerializeableValue sides;
    sides.setMapContainer("player", _fight->groups[PLAYER_SIDE].members, describe);
    sides.setMapContainer("enemy", _fight->groups[ENEMY_SIDE].members, describe);
    Analytics::getInstance()->trackEvent("BATTLE_TURN_GET", std::move(sides));
}

// --- Choosing

void Battle::stateSelectSkill(float seconds) {
    battle::TurnOrder::Turn& turn = _fight->turns.current;
    // Without an owner there is nothing to dereference below, so the battle goes back to waiting.
    if (!ASSERTED(turn.owner)) return changeState(State::WAIT_TURN);
    Fighter& owner = *Fighter::of(turn.owner);
    addGameTime(seconds);
    effects().updateTargetFocus();
    if (_fight->isRetiring()) return changeState(State::TURN_END);
    // The delay runs out before the first step. The call that uses it up returns as well: 0.05
    // with calls of 0.03 leaves 0.02, then -0.01, and only the third call begins the selection.
    if (turn.selectDelay > 0) {
        turn.selectDelay -= seconds;
        return;
    }
    if (_stateStep == SELECT_BEGIN) {
        beginSelection(owner);
        return nextStep();
    }
    if (!turn.canAction) {
        if (_stateTime <= LOST_TURN_SECONDS) return;
        // No skill is performed in a lost turn, so the owner's skill turns are moved on here,
        // before the turn is passed.
        owner.progressSkillTurns();
        return passTurn(owner);
    }

    // While this reports true no choice is asked for. The step remembers it, and the first call
    // that gets false offers the skills anew.
    if (_fight->performances.progressBeforeChoice(seconds)) return goToStep(SELECT_INTERRUPTED);
    if (_stateStep == SELECT_INTERRUPTED) {
        // The name of a reserved skill has taken the place of the player's panel.
        offerSkills(owner);
        return goToStep(SELECT_CHOOSE);
    }
    // False means still undecided, so the next call asks again. Once decided, a missing current
    // performance means that no skill was chosen and the turn is passed.
    if (!(_isSelectingByHand ? selectByHand(owner) : selectByAi())) return;
    if (_fight->performances.getCurrent())
        startPerformance();
    else
        passTurn(owner);
}

void Battle::beginSelection(Fighter& owner) {
    parts::BattleTurnCursor* const cursor = getFriendGroupFor(&owner).turnCursor;
    cursor->attach(&owner);
    cursor->setScale(owner.getModel()->getTurnCursorScale());
    // Must come before the provoker is read, here for the tag and in offerSkills for the choice
    // between hand and AI.
    _fight->turns.takeProvoker();
    const battle::TurnOrder::Turn& turn = _fight->turns.current;
    // The cursor is already attached, so a lost turn shows its owner too; passTurn detaches it.
    if (!turn.canAction) return;

    if (turn.provoker) owner.showTag(false, "도발", Fighter::TAG_BLUE);
    showCharacterInfo(&owner);
    offerSkills(owner);
}

void Battle::offerSkills(Fighter& owner) {
    const battle::TurnOrder::Turn& turn = _fight->turns.current;
    if (owner._side == PLAYER_SIDE) _ui->setSkillIcons(&owner);
    // Without a skill to tap the player would wait for ever.
    _isSelectingByHand = owner._side == PLAYER_SIDE && !_ui->isAutoPlay() && !turn.provoker && hasUsableSkill(*_fight, owner);
    // A provoked fighter of the player lands here as well and is led by the AI for this turn.
    if (!_isSelectingByHand) return _ui->setAutoLayout();
    _ui->setManualLayout();
    _ui->setTargetCharacter(&owner);
    // A touch from before the offer must not count as a target.
    _touchedCharacter = nullptr;
}

void Battle::passTurn(Fighter& owner) {
    getFriendGroupFor(&owner).turnCursor->detach();
    clearTargetMarks();
    changeState(State::WAIT_TURN);
}

void Battle::onSkillFocused(battle::Skill* skill) {
    // The panels still hear touches while they leave.
    if (_state != State::SELECT_SKILL) return;
    clearTargetMarks();
    // No target is given yet: this is a preview of whom the skill would hit. The old marks are
    // already gone, so a null result leaves the field unmarked.
    const PerformSkill* const performance = _fight->performances.choose(skill, nullptr);
    if (!performance) return;
    const Fighters targets = Fighter::of(performance->targets);
    _ui->setTargetIcons(Fighter::of(_fight->getTargetCharactersAll(*skill)), targets, skill);
    for (Fighter* const target : targets)
        if (!target->isFriend(skill->owner)) target->showAffinity(skill->master->element->getAffinity(*target->getElement()));
}

void Battle::clearTargetMarks() {
    for (Fighter* const fighter : _characters) {
        fighter->hideTargetCursor();
        fighter->showAffinity(Element::NEUTRAL);
    }
}

// These two tell whether the choice is made. It may be that of no skill.
bool Battle::selectByHand(Fighter& owner) {
    battle::Performances& performances = _fight->performances;
    // Auto play was switched on in the middle of the choice. Nothing is decided in this call; with
    // the flag cleared, the next one goes to selectByAi.
    if (_ui->isAutoPlay()) {
        _ui->setAutoLayout();
        _isSelectingByHand = false;
        return false;
    }
    Fighter* target = _ui->getPerformTarget();
    if (!target) {
        target = _touchedCharacter;
        if (!target) return false;
        // In the skill view a tap on a fighter stands for the first attack skill against that
        // fighter. In another view the skill in focus is kept, and the tap counts only if the
        // fighter is among its targets.
        if (_ui->getSelectionView() == parts::BattleUI::VIEW_SKILLS) performances.choose(owner.getFirstAttackSkill(), target);
        if (!performances.getCurrent() || !battle::contains<battle::FighterState>(performances.getCurrent()->targets, target))
            return false;
    }
    if (performances.getCurrent()) performances.getCurrent()->selectedCharacter = target;
    return true;
}

bool Battle::selectByAi() {
    battle::Ai::Wishes wishes{effects().getTargetFocus(), {}};
    // Slot 0 is a valid one; a negative slot leaves the priority empty.
    if (const int slot = _fight->argument.attackTargetPrioritySlot; slot >= 0)
        wishes.priority = appData().getAttackTargetPriority(slot);
    const battle::Choice choice = battle::Ai(*_fight, std::move(wishes)).choose();
    _fight->performances.choose(choice.skill, choice.target);
    showAiInfo();
    return true;
}

}  // namespace talvek::scene
