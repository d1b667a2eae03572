// How scripts wait, change parameters, hand out turns, move cool-downs and reserve further skills.

#include "app/battle/Fight.h"
#include "app/battle/Lists.h"
#include "app/battle/script/ScriptApi.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::battle::script {

namespace {

using In = const lua::Arguments&;

// Far above what any skill means, and far enough below infinity to be added and multiplied.
constexpr float LARGEST_PARAMETER = 1e9f;
// In seconds: nothing else moves meanwhile.
constexpr float LONGEST_STANDSTILL = 10;

// --- Time

lua::Result wait(PerformSkill& performance, In in) {
    if (performance.rehearsal) return {};
    // A passive skill's function cannot be suspended.
    if (performance.data->isPassive()) {
        // Holds up the whole fight instead of the script, which runs on at once: wait(30) sets a
        // delay of 10 seconds and returns.
        performance.fight->delay = std::min(in.number(1), LONGEST_STANDSTILL);
        return {};
    }
    // The wait has to be registered before the yield, which hands control back to the fight. The
    // cap of a standstill does not apply here.
    performance.fight->performances.wait(performance, in.number(1));
    return lua::yield();
}

void waitTurnAction(PerformSkill& performance, In in) {
    if (!performance.rehearsal) performance.fight->turns.current.selectDelay = std::min(in.number(1), LONGEST_STANDSTILL);
}

// --- Parameters

// Calls `change(fighter, index, value)` with the arguments of the three functions below.
template <class Change>
void changeParameter(PerformSkill& performance, In in, Change change) {
    const int index = in.integer(2);
    if (performance.rehearsal || !checkParameterIndex(in, index, Power::NUM)) return;
    // Even an infinite number from a script is brought down to 1e9 before it reaches a fighter.
    const float value = std::clamp(in.number(3), -LARGEST_PARAMETER, LARGEST_PARAMETER);
    for (FighterState* const fighter : selected(performance, in)) change(*fighter, index, value);
}

void store(FighterState& fighter, int index, float value) {
    // Parameters stored this way never go below 0: 50 with -80 added ends at 0, and a later +10
    // gives 10.
    fighter._power[index] = std::max(0.f, value);
    if (index == Power::HP_MAX) fighter.updatePureHpMax();
    // Comes last, so that the gauge is refreshed after the new value is in place.
    fighter.refreshGaugeWithParamType(index);
}

void setParam(PerformSkill& performance, In in) { changeParameter(performance, in, store); }

void addParam(PerformSkill& performance, In in) {
    changeParameter(performance, in, [](FighterState& fighter, int index, float value) {
        // Additions to the gauge go through the fighter's own method and skip `store`, whereas
        // setParam writes the gauge like any other parameter.
        if (index == Power::GAUGE) return fighter.addGauge(value, true);
        store(fighter, index, fighter._power[index] + value);
    });
}

// Adds up in a separate array, so the lasting value in `_power` stays as it is. There is no floor
// at 0 here, and a negative sum is kept.
void addTemporaryParam(PerformSkill& performance, In in) {
    changeParameter(performance, in,
                    [](FighterState& fighter, int index, float value) { fighter._temporaryPower[index] += value; });
}

// --- Turns and cool-downs

void obtainTurn(PerformSkill& performance, In in) {
    if (performance.rehearsal) return;
    for (FighterState* const fighter : selected(performance, in)) performance.fight->turns.obtainTurn(fighter);
}

void addCurrentSkillTurn(PerformSkill& performance, In) {
    if (!performance.rehearsal) performance.applyChargeTurns();
}

// addSkillTurn and extendSkillTurn share this code and differ only in the minimum they pass on, 0
// and 1.
template <int minRemaining>
void moveSkillTurns(PerformSkill& performance, In in) {
    if (performance.rehearsal) return;
    for (FighterState* const fighter : selected(performance, in)) fighter->addSkillTurns(in.integer(2), minRemaining, false);
}

void skipActiveSkillCharge(PerformSkill& performance, In) {
    if (!performance.rehearsal) performance.skipCharge = true;
}

// --- Further skills

FighterState* followUpTarget(const PerformSkill& attack) {
    // Subtracting flips the side: for a performer on ENEMY_SIDE the index is 0, the entry of its
    // opponents.
    const Fighters& struck = attack.involvedTargets[ENEMY_SIDE - attack.performer()->_side];
    // With nobody or one fighter struck, the follow-up keeps the attack's chosen target; from two
    // on, one of the struck is drawn.
    return struck.size() < 2 ? attack.selectedCharacter : pickRandom(struck);
}

void reserveSkill(PerformSkill& performance, In in) {
    if (performance.rehearsal) return;
    // A skill performed within another reserves on behalf of the outer one, so performer and
    // targets are taken from there.
    const PerformSkill& attack = performance.parentOrSelf();
    Performances& performances = performance.fight->performances;
    for (FighterState* const fighter : selected(performance, in)) {
        const int index = findSkillIndex(*fighter, in.text(2));
        // A selected fighter without this skill is passed over, and the others still get their
        // turn.
        if (index < 0) continue;
        // A bare pointer goes into the reservation while the fighter keeps ownership, so the skill
        // must not be removed from `_skills` before it is performed.
        Skill* const skill = fighter->_skills[index].get();
        // The others have no script that runs from top to bottom.
        if (!in.check(skill->isActive(), "only an active skill can be reserved")) continue;
        // The attacker's own further skill is a follow-up with a target settled now. Other
        // fighters are reserved without one.
        if (fighter == attack.performer())
            performances.reserveFollowUp({fighter, followUpTarget(attack), skill});
        else
            performances.reserve({fighter, nullptr, skill});
    }
}

// addTemporaryParam and addTParam are two names for one function, so a change to it affects
// scripts that use either.
constexpr luaL_Reg FUNCTIONS[] = {
    {"wait", lua::native<wait>},
    {"waitTurnAction", lua::native<waitTurnAction>},
    {"addParam", lua::native<addParam>},
    {"setParam", lua::native<setParam>},
    {"addTemporaryParam", lua::native<addTemporaryParam>},
    {"addTParam", lua::native<addTemporaryParam>},
    {"obtainTurn", lua::native<obtainTurn>},
    {"addCurrentSkillTurn", lua::native<addCurrentSkillTurn>},
    {"addSkillTurn", lua::native<moveSkillTurns<0>>},
    {"extendSkillTurn", lua::native<moveSkillTurns<1>>},
    {"skipActiveSkillCharge", lua::native<skipActiveSkillCharge>},
    {"reservedPerformSKill", lua::native<reserveSkill>},
    {nullptr, nullptr},
};

}  // namespace

void addTurnFunctions(LuaEngine* lua) { lua->addGlobalFunction(FUNCTIONS); }

}  // namespace talvek::battle::script
