/*
 * Runs the scripts of skills, from the one chosen for the turn to all that it sets off. `choose`
 * sets the main performance, `rehearse` tries it out, `start` launches it, and `progress` is then
 * called until it gives false. Counters, covering allies and reserved skills run beside it in
 * `_performCoveringSkills`, while a follow-up skill takes its place. Passive skills are called
 * directly and have no coroutine to progress. `applyCharges` has to come before `endTurn`, which
 * drops the performances that it goes through.
 */
#include "app/battle/Performances.h"

#include "app/battle/Fight.h"
#include "app/battle/Lists.h"
#include "lib/Assert.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::battle {

namespace {

// What stops scripts that would keep a turn from ever ending.
constexpr float MOST_SECONDS = 30;
// Follow-up and reserved skills count together; `endTurn` starts the count again.
constexpr int MOST_RESERVED_A_TURN = 32;
constexpr size_t MOST_NESTED_PASSIVES = 4;

constexpr int COVER_VOICE = 7;

// Indexed by the number of a `PassiveChance`, so the two must keep the same order. The texts are
// names of functions that a passive skill's script may define.
const std::string PASSIVE_FUNCTIONS[] = {"",
                                         "STARTUP",
                                         "GAUGE",
                                         "PRE_TURN",
                                         "TURN",
                                         "PRE_ATTACK",
                                         "POST_ATTACK",
                                         "PRE_DEFENSE",
                                         "PRE_DEFENSE_FRIEND",
                                         "POST_DEFENSE",
                                         "HEAL",
                                         "TURN_END",
                                         "TURN_END_DEAD",
                                         "DIE"};

}  // namespace

// The source is a function, so that `rehearse` can take a new seed for each skill.
Performances::Performances(Fight& fight) : seedSource([] { return std::random_device()(); }), _fight(fight) {}

PerformSkill::Shared Performances::createPerformSkill(Skill* skill) const {
    auto performance = std::make_shared<PerformSkill>();
    performance->fight = &_fight;
    performance->data = skill;
    performance->targets = _fight.getTargetCharacters(*skill);
    // Whatever is the main performance at this moment, or null. Callers that want no parent clear
    // one of the two.
    performance->parent = _performSkill;
    return performance;
}

void Performances::preloadCharacterData(FighterState& fighter) {
    for (const auto& skill : fighter._skills) {
        if (skill->isLeader()) continue;
        _fight.scripts.load(*skill);
        if (!skill->isActive()) continue;
        const PerformSkill::Shared performance = createPerformSkill(skill.get());
        // Nobody has chosen a target yet, so the first possible one serves, or the fighter itself.
        performance->selectedCharacter = performance->targets.empty() ? &fighter : performance->targets.front();
        performance->rehearsal = performance->preload = true;
        launch(*performance);
    }
}

// --- One performance

// Runs the script up to its first wait.
void Performances::launch(PerformSkill& performance) {
    const RefPtr<LuaEngine> lua = _fight.scripts.createCoroutine(performance);
    // Both hold the engine, and `finish` releases only the performance's hold. It is set before
    // the script runs, so that whatever the script sets off already finds it running.
    performance.data->lua = performance.coroutine = lua;
    lua->advance();
    // A rehearsal is ended even where the script has only paused, so it never waits for
    // `progress`.
    if (!lua->isYield() || performance.rehearsal) finish(performance);
}

// Whether it was still running.
bool Performances::progressPerformSkill(float seconds, PerformSkill& performance) {
    Skill& skill = *performance.data;
    _fight.view.onPerformanceProgress(*skill.owner, deltaRate);
    // A hold of its own, as `finish` clears the performance's. Null means that the script ended
    // earlier.
    const RefPtr<LuaEngine> lua = performance.coroutine;
    if (lua) {
        performance.elapsed += deltaRate * seconds;
        // A wait asked for in `launch` keeps its full length through the next step. With a wait of
        // 0.5 and steps of 0.1 at a rate of 1, the timer stays at 0.5 and then goes to 0.4.
        // `elapsed` counts on regardless.
        if (!_scriptHold) skill.waitTimer -= deltaRate * seconds;
        const bool isOverdue = performance.elapsed > MOST_SECONDS;
        if (isOverdue)
            LuaEngine::report(skill.getScriptPath() + ": the skill does not end");
        else if (skill.waitTimer <= 0)
            lua->advance();
        // An overdue script is not advanced again, only ended.
        if (isOverdue || !lua->isYield()) finish(performance);
    }
    _scriptHold = false;
    // Tells of the state before this step, so the step that ends the script still gives true and
    // the next one false.
    return lua;
}

void Performances::finish(PerformSkill& performance) {
    FighterState& performer = *performance.performer();
    // The skill's `lua` can outlive the performance and must not keep pointing to it.
    performance.coroutine->setUserPointer(nullptr);
    performance.coroutine = nullptr;
    performance.data->waitTimer = 0;
    if (performance.covering) performer.addSkillTurns(-1, 0, false);
    // Ended beside the main one, by another fighter. The main performer's own end is announced in
    // `progress`.
    if (_performSkill && _performSkill->performer() != &performer) _fight.view.onSidePerformanceEnded(performer);
}

void Performances::wait(PerformSkill& performance, float seconds) {
    _scriptHold = true;
    performance.data->waitTimer = seconds;
}

// --- The turn's skill

PerformSkill* Performances::choose(Skill* skill, FighterState* target) {
    // Cleared first, so that the new performance gets no parent. After a null skill nothing is
    // chosen, and `rehearse`, `start` and `progress` must not be called.
    _performSkill = nullptr;
    if (!skill) return nullptr;
    _performSkill = createPerformSkill(skill);
    _performSkill->selectedCharacter = target;
    return _performSkill.get();
}

void Performances::rehearse() {
    PerformSkill& performance = *_performSkill;
    _fight.result.usedSkillIds.push_back(performance.data->master->skillId);
    performance.addInvolvedTarget(performance.performer());
    // `start` seeds with the same number, so the real run draws what the rehearsal drew and what
    // was noted still fits.
    _seed = seedSource();
    random.seed(_seed);
    performance.rehearsal = true;
    launch(performance);
    performance.rehearsal = false;
}

void Performances::start() {
    random.seed(_seed);
    launch(*_performSkill);
}

bool Performances::progress(float seconds) {
    const bool isMainRunning = progressPerformSkill(seconds, *_performSkill);
    // `progressCovering` stands first so that the side performances move on even while the main
    // one runs.
    if (progressCovering(seconds) || isMainRunning) return true;

    FighterState& performer = *_performSkill->performer();
    // Reached again whenever something started below has ended, until nothing is left to start.
    _fight.turns.inTurn = false;
    _fight.view.onPerformancesEnded(performer);
    // The follow-up becomes the main performance, so counters and reserved skills wait until it is
    // over.
    if (performReservedSkill(_followUpSkills, true)) return true;
    // Once a side has fallen there are no more counters, but reserved skills are still tried.
    const bool isUndecided = _fight.groups[PLAYER_SIDE].hasAliveMember() && _fight.groups[ENEMY_SIDE].hasAliveMember();
    if (isUndecided && performCounterAttack(performer)) return true;
    return performReservedSkill(_reservedSkills, false);
}

bool Performances::progressCovering(float seconds) {
    bool isAnyRunning = false;
    // The list may grow meanwhile.
    for (size_t i = 0; i < _performCoveringSkills.size(); ++i)
        if (progressPerformSkill(seconds, *_performCoveringSkills[i])) isAnyRunning = true;
    return isAnyRunning;
}

// For the time without a main performance: lets the side ones end, drops them, then starts one
// reserved skill at a time.
bool Performances::progressBeforeChoice(float seconds) {
    if (progressCovering(seconds)) return true;
    _performCoveringSkills.clear();
    return performReservedSkill(_reservedSkills, false);
}

void Performances::applyCharges() {
    if (_performSkill) _performSkill->applyChargeTurns();
    // These are the main performances that follow-ups have replaced. Counters, covering attacks
    // and other reserved skills are not charged here.
    for (const PerformSkill::Shared& performance : _performedSkills) performance->applyChargeTurns();
}

// Reservations stay for later; `clear` drops them too.
void Performances::endTurn() {
    _performSkill = nullptr;
    _performedSkills.clear();
    _performCoveringSkills.clear();
    _reservedInTurn = 0;
}

void Performances::clear() {
    endTurn();
    _followUpSkills.clear();
    _reservedSkills.clear();
}

// A reservation goes if its performer or its target belongs to the side.
void Performances::forget(int side) {
    endTurn();
    const auto namesSide = [side](const TReservedPerformSkill& each) {
        return each.character->_side == side || (each.target && each.target->_side == side);
    };
    _followUpSkills.remove_if(namesSide);
    _reservedSkills.remove_if(namesSide);
}

// --- What it sets off

// Starts the first one that can still be done.
bool Performances::performReservedSkill(Reservations& list, bool asMain) {
    // After 32 starts in a turn the next attempt empties the list and starts nothing.
    if (!list.empty() && _reservedInTurn >= MOST_RESERVED_A_TURN) {
        LuaEngine::report(list.front().skill->getScriptPath() + ": too many reserved skills in one turn");
        list.clear();
    }
    while (!list.empty()) {
        const TReservedPerformSkill next = list.front();
        list.pop_front();
        // Already taken off the list, so a fighter who cannot act now loses the reservation for
        // good.
        if (!next.character->canAction()) continue;
        const PerformSkill::Shared performance = createPerformSkill(next.skill);
        performance->parent = nullptr;
        // One that the skill cannot be aimed at is no target.
        performance->selectedCharacter =
            contains(performance->targets, next.target) ? next.target : pickRandom(performance->targets);
        if (!performance->selectedCharacter) continue;

        ++_reservedInTurn;
        // The first stretch of the script runs while the former main performance is still in
        // place.
        launch(*performance);
        if (asMain) {
            // The replaced performance is kept, as `applyCharges` still needs it.
            _performedSkills.push_back(std::exchange(_performSkill, performance));
        } else {
            _fight.view.onReservedSkillStarted(*next.skill);
            _performCoveringSkills.push_back(performance);
        }
        return true;
    }
    return false;
}

bool Performances::performCounterAttack(FighterState& attacker) {
    bool hasAnyStarted = false;
    for (FighterState* const fighter : _fight.getCharacters()) {
        // Takes the counter away even where it cannot be carried out, so none is answered twice.
        const FighterState::CounterAttack counter = std::exchange(fighter->_counterAttack, {});
        Skill* const skill = counter.target && fighter->canAction() ? fighter->getFirstAttackSkill() : nullptr;
        if (!skill) continue;
        const PerformSkill::Shared performance = createPerformSkill(skill);
        performance->selectedCharacter = &attacker;
        _fight.view.onCounterAttack(*fighter);
        launch(*performance);
        fighter->showPassiveSkill(counter.skillName);
        // All counters start in this one call and then run side by side.
        _performCoveringSkills.push_back(performance);
        hasAnyStarted = true;
    }
    return hasAnyStarted;
}

void Performances::cover(const Fighters& allies, FighterState* target) {
    const auto isAnyRunning = [this](const auto& condition) {
        return std::any_of(_performCoveringSkills.begin(), _performCoveringSkills.end(),
                           [&](const PerformSkill::Shared& each) { return each->coroutine && condition(*each); });
    };
    // One round of covering at a time: while an ally's script runs, further calls do nothing.
    if (isAnyRunning([](const PerformSkill& each) { return each.covering; })) return;
    if (!_performCoveringSkills.empty()) assertFailed("self._performCoveringSkills.empty()", __FILE__, __LINE__);

    for (FighterState* const ally : allies) {
        Skill* const skill = ally->getFirstAttackSkill();
        // A skill has one `lua` and one `waitTimer`, so it cannot run twice at once.
        const auto isOfSkill = [skill](const PerformSkill& each) { return each.data == skill; };
        // A passive skill may call on the very fighter who is attacking.
        if (!skill || (_performSkill && _performSkill->coroutine && isOfSkill(*_performSkill)) || isAnyRunning(isOfSkill))
            continue;
        const PerformSkill::Shared performance = createPerformSkill(skill);
        performance->selectedCharacter = target;
        performance->covering = true;
        // Listed before the launch, so that a `cover` set off by the script's first stretch finds
        // it running and returns.
        _performCoveringSkills.push_back(performance);
        launch(*performance);
        ally->playBattleVoice(COVER_VOICE);
    }
}

// --- Passive skills

void Performances::performPassiveSkill(FighterState& owner, PassiveChance chance, FighterState* target, bool requireAlive) {
    if (!ASSERTED(chance != PassiveChance::NONE)) return;
    // The caller decides whether a fallen owner may still react; `FORGET` silences the owner
    // either way.
    if ((requireAlive && !owner.isAlive()) || owner.findStatusEffect(StatusType::FORGET)) return;
    // Two that answer each other's hits would never stop.
    if (_passives.size() >= MOST_NESTED_PASSIVES) return;
    const std::string& function = PASSIVE_FUNCTIONS[static_cast<int>(chance)];
    for (const auto& skill : owner._skills) {
        if (!skill->isPassive()) continue;
        // Created at first use and kept, so what the script stores in its globals lasts from one
        // call to the next.
        if (!skill->lua) skill->lua = _fight.scripts.createState(*skill);
        if (skill->lua->hasLuaFunction(function)) callPassive(*skill, function, target);
    }
}

void Performances::callPassive(Skill& skill, const std::string& function, FighterState* target) {
    const PerformSkill::Shared performance = createPerformSkill(&skill);
    // Without a given target, the owner faces the main performer, or that performer's own target
    // where the owner is the performer.
    if (_performSkill && !target)
        target = _performSkill->performer() != skill.owner ? _performSkill->performer() : _performSkill->selectedCharacter;
    // Outside a main performance the owner is selected, even if a target was given.
    performance->selectedCharacter = _performSkill && target ? target : skill.owner;

    // Serves as the stack that limits the nesting. The raw pointer holds until the `pop_back`, as
    // `performance` lives through this call.
    _passives.push_back(performance.get());
    skill.lua->setUserPointer(performance.get());
    skill.lua->callLuaFunction(function);
    _passives.pop_back();
    // What the function did may have been set off by another function of the same script, which goes on now.
    const auto outer = std::find_if(_passives.rbegin(), _passives.rend(), [&](const auto* each) { return each->data == &skill; });
    skill.lua->setUserPointer(outer != _passives.rend() ? *outer : nullptr);
}

}  // namespace talvek::battle
