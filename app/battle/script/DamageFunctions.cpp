// How scripts hit and heal, and what they learn of an attack.

#include "app/battle/Attack.h"
#include "app/battle/Fight.h"
#include "app/battle/Lists.h"
#include "app/battle/Numbers.h"
#include "app/battle/script/ScriptApi.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::battle::script {

namespace {

using In = const lua::Arguments&;
using parameter::master::Element;

// A performer who stops nearer than this fights hand to hand.
constexpr float MELEE_DISTANCE = 410;
constexpr int ALL_ELEMENTS = 0;

// --- Hits

void preCheckDamageInfo(PerformSkill& performance, In in) {
    noteEffect(performance, in, Skill::DAMAGE);
    Skill& skill = *performance.data;
    // A moveDistance of 300 means hand to hand; 0, or 410 and more, counts as ranged.
    skill.isRanged = !(skill.moveDistance > 0 && skill.moveDistance < MELEE_DISTANCE);
}

// How much a hit or a healing does: no script leaves it out on purpose.
float amountOf(In in) { return in.needs(2) ? in.number(2) : 0; }

// One rate of the attack, or pairs of a type and a rate.
std::vector<DamageCorrect> readTerms(In in) {
    using Type = DamageCorrect::Type;
    // Two arguments, the targets and 1.5, mean 1.5 times the attack. Longer calls hold pairs:
    // targets, type, rate, type, rate gives two terms, whose damage `calculateDamage` adds up. The
    // loop ends at the first place that holds no number.
    if (in.count() < 3) return {{Type::ATTACK, amountOf(in)}};
    std::vector<DamageCorrect> terms;
    for (int position = 2; in.isNumber(position); position += 2) {
        terms.push_back({Type{in.integer(position)}, in.number(position + 1)});
        in.check(terms.back().type < Type::NUM, "dc.type < DamageCorrect::Type::NUM");
    }
    return terms;
}

lua::Result damage(PerformSkill& performance, In in) {
    // A rehearsal strikes nobody but returns the same two kinds of value as a real hit, so a
    // script can take them apart either way.
    if (performance.rehearsal) {
        preCheckDamageInfo(performance, in);
        return lua::values(0, false);
    }
    // Has to come before the attack is built, which is given the performance and not the terms.
    performance.damageCorrects = readTerms(in);
    Attack attack(performance);
    attack.strike(selected(performance, in));
    return lua::values(attack.getTotal(), attack.isCritical());
}

// Does not go through `calculateDamage`, so there is no hit test, element or spread here: the
// script's amount goes to each target, rounded up, 10.2 as 11. A rehearsal notes it like any other
// hit.
lua::Result damagePure(PerformSkill& performance, In in) {
    if (performance.rehearsal) return damage(performance, in);
    const int amount = truncated(std::ceil(amountOf(in)));
    for (FighterState* const fighter : selected(performance, in))
        fighter->damage(amount, HitType::NORMAL, nullptr, DamageAnimation::NONE, 1);
    return {};
}

// The rehearsal notes the allies who will join, and the real run picks them again. Both have to
// shuffle with the shared generator, or those noted would not be those who come.
void cover(PerformSkill& performance, In in) {
    FighterState* const performer = performance.performer();
    Performances& performances = performance.fight->performances;
    Fighters allies = filtered(performance.fight->getFriendGroupFor(*performer).members,
                               [performer](const FighterState* member) { return member != performer && member->canAction(); });
    // A count of 0 or less takes all allies who can act, and draws nothing from the generator.
    if (const int count = in.integer(1); count > 0) {
        shuffle(allies, performances.random);
        // Capped, as resizing to 5 with 2 allies would add three null fighters.
        allies.resize(std::min<size_t>(count, allies.size()));
    }
    if (!performance.rehearsal) return performances.cover(allies, performance.selectedCharacter);
    for (FighterState* const ally : allies) performance.addInvolvedTarget(ally);
}

void counter(PerformSkill& performance, In in) {
    // Nothing is struck here: the call only arms the performer against the first selected fighter,
    // and a later call replaces an earlier one.
    if (performance.rehearsal || !performance.fight->turns.inTurn) return;
    if (FighterState* const target = firstSelected(performance, in))
        performance.performer()->_counterAttack = {target, performance.data->getName()};
}

void reflect(PerformSkill& performance, In in) {
    if (performance.rehearsal) return;
    for (FighterState* const fighter : selected(performance, in)) fighter->reflectedDamage(truncated(amountOf(in)));
}

void damageVoice(PerformSkill& performance, In in) {
    if (performance.rehearsal) return;
    for (FighterState* const fighter : selected(performance, in)) fighter->playDamageVoice();
}

// --- For the next hit

void forceHit(PerformSkill& performance, In) {
    // A passive skill has a performance of its own, so the mark goes to the attack that it reacts
    // to. `testHitType` reads it there and skips both chances to miss.
    if (!performance.rehearsal) performance.parentOrSelf().forceHit = true;
}

void forceHardHit(PerformSkill& performance, In) {
    if (!performance.rehearsal) performance.parentOrSelf().forceHardHit = true;
}

void forceCritical(PerformSkill& performance, In) {
    // Unlike the two above, this marks the calling performance itself and not its parent.
    if (!performance.rehearsal) performance.forceCritical = true;
}

void ignoreDamageCut(PerformSkill& performance, In) {
    if (!performance.rehearsal) performance.ignoreDamageCut = true;
}

void hitstop(PerformSkill& performance, In in) {
    if (!performance.rehearsal) performance.fight->hitstopFrames = in.integer(1);
}

void setDamageAnim(PerformSkill& performance, In in) {
    if (!performance.rehearsal) performance.damageAnimation = DamageAnimation{in.integer(1)};
}

void setDamageCut(PerformSkill& performance, In in) {
    if (performance.rehearsal) return;
    const Fighters fighters = selected(performance, in);
    const int wanted = in.integer(2);
    // The skill travels with the rate so that `useDamageCut` can show its name.
    const FighterState::DamageCut cut{performance.data, in.number(3), in.flag(4)};
    // Goes through the element types by number, from RED to WHITE. A wanted type of 0 takes them
    // all, and types without master data are passed over.
    for (int type = static_cast<int>(Element::Type::RED); type <= static_cast<int>(Element::Type::WHITE); ++type) {
        const Element* const element = rules().findElementByType(Element::Type{type});
        if (!element || (wanted != ALL_ELEMENTS && wanted != type)) continue;
        // Cuts do not add up, the highest stays: 0.2 after 0.3 changes nothing, and an equal rate
        // leaves the earlier skill in place.
        for (FighterState* const fighter : fighters)
            if (cut.rate > fighter->getDamageCut(element).rate) fighter->getDamageCut(element) = cut;
    }
}

void addExtendDamage(PerformSkill& performance, In in) {
    if (performance.rehearsal) return;
    for (FighterState* const fighter : selected(performance, in))
        fighter->_extendDamages.push_back({in.integer(2), performance.data});
}

// --- Healing

void restore(PerformSkill& performance, In in, Skill::EffectType kind) {
    if (performance.rehearsal) return noteEffect(performance, in, kind);
    float amount = amountOf(in);
    // Corrected once, ahead of the loop, so the targets share one amount: 1000 with a rate of 0.2
    // is 1200 for each.
    performance.correct(PerformSkill::CorrectionType::HEAL, [&amount](float rate) { amount += amount * rate; });
    for (FighterState* const fighter : selected(performance, in)) {
        // Set off for each target just before its own healing; a revival does not set it off.
        if (kind == Skill::HEAL) performance.fight->performances.performPassiveSkill(*fighter, Performances::PassiveChance::HEAL);
        // The voice is for others whom `heal` reports as healed; the performer stays silent.
        if (fighter->heal(truncated(amount), in.flag(3)) && fighter != performance.performer()) fighter->playBufVoice();
    }
}

void heal(PerformSkill& performance, In in) { restore(performance, in, Skill::HEAL); }

void revive(PerformSkill& performance, In in) { restore(performance, in, Skill::REVIVE); }

void addHealEnhance(PerformSkill& performance, In in) {
    if (performance.rehearsal) return;
    for (FighterState* const fighter : selected(performance, in))
        fighter->_healEnhances.push_back({in.number(2), performance.data->getName()});
}

// --- The attack that a skill reacts to, or else its own

lua::Result performerId(PerformSkill& attack, In) { return attack.performer()->_id; }
lua::Result elementType(PerformSkill& attack, In) { return attack.result.elementType; }
lua::Result isCritical(PerformSkill& attack, In) { return attack.result.hitType == HitType::CRITICAL; }
lua::Result numCritical(PerformSkill& attack, In) { return attack.result.numCritical; }
lua::Result numDefeat(PerformSkill& attack, In) { return static_cast<int>(attack.result.defeated.size()); }
lua::Result defeatedIds(PerformSkill& attack, In) { return idsOf(attack.result.defeated); }
lua::Result totalDamage(PerformSkill& attack, In) { return attack.result.totalDamage; }
lua::Result lastDamage(PerformSkill& attack, In) { return attack.result.damage; }
// Fractions are lost on reading: 2.7 stored by `setValue` comes back as 2.
lua::Result value(PerformSkill& attack, In in) { return truncated(attack.result.values[in.text(1)]); }

// Points a reader at the attack that a passive skill reacts to, or at the caller's own performance
// if it has no parent. The reader is a template argument, so each use in the table is a plain
// function of its own that `lua::native` can wrap. In a rehearsal the result is not read and the
// script gets 0.
template <lua::Result (*read)(PerformSkill&, In)>
lua::Result ofAttack(PerformSkill& performance, In in) {
    return performance.rehearsal ? lua::Result(0) : read(performance.parentOrSelf(), in);
}

void setValue(PerformSkill& performance, In in) {
    // Kept on the attack and not on the passive skill, so that skills reacting to the same attack
    // can hand numbers to each other.
    if (!performance.rehearsal) performance.parentOrSelf().result.values[in.text(1)] = in.number(2);
}

// The strings are the names that scripts call, so renaming one breaks the scripts that use it. The
// null pair marks the end, as is the custom for Lua's function tables, and has to stay last.
constexpr luaL_Reg FUNCTIONS[] = {
    {"damage", lua::native<damage>},
    {"damagePure", lua::native<damagePure>},
    {"heal", lua::native<heal>},
    {"revive", lua::native<revive>},
    {"cover", lua::native<cover>},
    {"forceHit", lua::native<forceHit>},
    {"forceHardHit", lua::native<forceHardHit>},
    {"forceCritical", lua::native<forceCritical>},
    {"ignoreDamageCut", lua::native<ignoreDamageCut>},
    {"hitstop", lua::native<hitstop>},
    {"setDamageAnim", lua::native<setDamageAnim>},
    {"damageVoice", lua::native<damageVoice>},
    {"setDamageCut", lua::native<setDamageCut>},
    {"addExtendDamage", lua::native<addExtendDamage>},
    {"addHealEnhance", lua::native<addHealEnhance>},
    {"counter", lua::native<counter>},
    {"reflect", lua::native<reflect>},
    {"getAttackResult_PerformerID", lua::native<ofAttack<performerId>>},
    {"getAttackResult_ElementType", lua::native<ofAttack<elementType>>},
    {"getAttackResult_IsCritical", lua::native<ofAttack<isCritical>>},
    {"getAttackResult_NumCritical", lua::native<ofAttack<numCritical>>},
    {"getAttackResult_NumDefeat", lua::native<ofAttack<numDefeat>>},
    {"getAttackResult_DefeatedCharacterIdList", lua::native<ofAttack<defeatedIds>>},
    {"getAttackResult_TotalDamage", lua::native<ofAttack<totalDamage>>},
    {"getAttackResult_Damage", lua::native<ofAttack<lastDamage>>},
    {"getAttackResult_Value", lua::native<ofAttack<value>>},
    {"setAttackResult_Value", lua::native<setValue>},
    {nullptr, nullptr},
};

}  // namespace

void addDamageFunctions(LuaEngine* lua) { lua->addGlobalFunction(FUNCTIONS); }

}  // namespace talvek::battle::script
