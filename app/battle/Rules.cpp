/*
 * Works out what a hit, a status effect or a leader's skill does to a fighter. `testHitType`
 * settles how a hit lands, and `calculateDamage` turns that outcome and the attack's terms into a
 * number, with `calculateDefense` and `useDamageCut` on the way. Status effects go through the
 * same hit test if their policy asks for it, then through resistance and immunity. Random draws
 * follow one another, so a draw that is added, dropped or moved changes what the later ones
 * decide.
 */
#include "app/battle/Rules.h"

#include <cmath>

#include "app/battle/Lists.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::battle {

using parameter::master::BattleStatusType;
using parameter::master::Element;
using LeaderSkill = parameter::master::Skill::LeaderSkill;

namespace {

// The defence that halves a hit.
constexpr float HALVING_DEFENSE = 250;

// Percent, by how the skill's element strikes the target's.
constexpr float WEAK_MISS_CHANCE = 30;
constexpr float STRONG_CRITICAL_CHANCE = 15;
constexpr int STRONG_HARD_CHANCE = 30;

// Shares of the base damage, added to 1 together with the skill's bonus: without one, a hard hit
// gives 1.3 times the base and a miss still 0.7.
constexpr float HARD_BONUS = 0.3f, MISS_BONUS = -0.3f;
constexpr float SPREAD = 0.2f;
constexpr float WEAK_FACTOR = 0.85f, OWN_ELEMENT_FACTOR = 1.2f;
constexpr float LEAST_RESISTANCE = 0.15f;

float balance(const FighterState& fighter, StatusType up, StatusType down) {
    return fighter.getStatusEffectValue(up) - fighter.getStatusEffectValue(down);
}

// Up and down are set off against each other before they are applied: 200 with 0.5 up and 0.2 down
// gives 200 + 0.3 * 200 = 260.
float withEffects(float quantity, const FighterState& fighter, StatusType up, StatusType down) {
    return quantity + balance(fighter, up, down) * quantity;
}

float hitBonus(HitType hitType, const Power& attacker) {
    switch (hitType) {
        case HitType::CRITICAL: return attacker.criticalHitDamage * 0.01f;
        case HitType::HARD: return HARD_BONUS;
        case HitType::MISS: return MISS_BONUS;
        default: return 0;
    }
}

// Power holds percent and status effects hold fractions, hence the factors of 100. A rate of 20, a
// strong element and an effect of 0.3 make 20 + 15 + 30 = 65; a guard of 0.5 then leaves 15.
float criticalChance(const FighterState& attacker, const FighterState& target, int affinity) {
    float chance = attacker.getTotalPower().criticalHitRate;
    if (affinity == Element::STRONG) chance += STRONG_CRITICAL_CHANCE;
    chance += 100 * attacker.getStatusEffectValue(StatusType::CRITICAL_RATE_UP);
    // The effect takes the place of the target's own resistance.
    const FighterState::StatusEffect* const guard = target.findStatusEffect(StatusType::CRITICAL_RESISTANCE_UP);
    chance -= guard ? 100 * guard->value : target.getTotalPower().criticalResistance;
    return std::max(chance, 0.f);
}

// Whether a hostile attempt neither misses nor is resisted.
bool getsThrough(FighterState& performer, FighterState& target, const PerformSkill* performance, HitTestPolicy policy) {
    // Policies are compared by their order: TEST_HIT runs both tests, TEST_RESIST the second
    // alone, the later two neither. Without a performance there is no skill to test a hit with, so
    // only resistance counts.
    if (policy == HitTestPolicy::TEST_HIT && performance && testHitType(performer, target, *performance) == HitType::MISS)
        return false;
    if (policy <= HitTestPolicy::TEST_RESIST && tryResist(performer, target)) {
        target.showHitTypeLabel(HitType::RESIST);
        return false;
    }
    return true;
}

bool isInterrupted(FighterState& target, const FighterState::MasterEffect& buff) {
    const FighterState::StatusEffect* const ban = target.findStatusEffect(StatusType::INTERRUPT_BUF);
    if (!ban || !buff.interruptible) return false;
    target.showStatusEffectLabel(ban->master);
    return true;
}

bool isMeantFor(LeaderSkill::Target target, BattleType battleType, const FighterState& member) {
    using Target = LeaderSkill::Target;
    // Gives 1 for the first target of a run and 2 for the next. The targets must therefore stay
    // consecutive, in the order in which the element and style types are numbered from 1.
    const auto placeFrom = [target](Target first) { return static_cast<int>(target) - static_cast<int>(first) + 1; };
    switch (target) {
        case Target::EXTRA_QUEST: return battleType == BattleType::EXTRA_QUEST;
        case Target::PVP: return battleType == BattleType::PVP;
        case Target::BATTLE_TYPE_4: return battleType == BattleType{4};
        case Target::CHALLENGE_QUEST: return battleType == BattleType::CHALLENGE_QUEST;
        case Target::RED:
        case Target::BLUE:
        case Target::GREEN:
        case Target::YELLOW: return static_cast<int>(member.getElement()->elementType) == placeFrom(Target::RED);
        case Target::STYLE_1:
        case Target::STYLE_2:
        case Target::STYLE_3: return static_cast<int>(member.getStyle()->styleType) == placeFrom(Target::STYLE_1);
        default: return true;
    }
}

}  // namespace

// --- Hits

float DamageCorrect::getBaseDamage(const FighterState& attacker, const FighterState& target, const Power& attackerPower,
                                   const Power& targetPower) const {
    using S = StatusType;
    // A negative rate is a fixed amount: -150 gives 150 whatever the fighters' numbers are.
    // `calculateDamage` still applies defence and bonuses to it.
    if (rate < 0) return std::ceil(-rate);
    switch (type) {
        case Type::ATTACK: return withEffects(attackerPower.attack, attacker, S::ATTACK_UP, S::ATTACK_DOWN) * rate;
        case Type::DEFENSE: return withEffects(attackerPower.defense, attacker, S::DEFENSE_UP, S::DEFENSE_DOWN) * rate;
        case Type::SPEED: return withEffects(attackerPower.speed, attacker, S::SPEED_UP, S::SPEED_DOWN) * rate;
        case Type::HP_MAX: return attackerPower.hpMax * rate;
        case Type::TARGET_SPEED: return withEffects(targetPower.speed, target, S::SPEED_UP, S::SPEED_DOWN) * rate;
        case Type::TARGET_HP_MAX: return targetPower.hpMax * rate;
        default: return 0;
    }
}

float calculateDefense(const FighterState& attacker, const FighterState& target) {
    // 500 defence against a defenseIgnoreRate of 0.5 counts as 250, and 250 / (250 + 250) lets
    // half the hit through. Up and down effects scale what is left after the ignored part.
    const double defense = target.getTotalPower().defense * (1 - attacker.getTotalPower().defenseIgnoreRate);
    const double up = target.getStatusEffectValue(StatusType::DEFENSE_UP);
    const double down = target.getStatusEffectValue(StatusType::DEFENSE_DOWN);
    // Less than no defence is none: the factor would grow without bound, and then turn negative.
    const float effective = std::max(0.f, static_cast<float>(defense + defense * (up - down)));
    return HALVING_DEFENSE / (effective + HALVING_DEFENSE);
}

HitType testHitType(const FighterState& attacker, const FighterState& target, const PerformSkill& performance) {
    // Drawn before the forced critical is looked at, so that case uses up one draw too.
    int roll = rollPercent();
    if (performance.forceCritical) return HitType::CRITICAL;
    const int affinity = performance.data->master->element->getAffinity(*target.getElement());
    // Two chances to miss, the target's missRate and then the attacker's, each with its own draw.
    // A forced hit skips both, and the first roll then serves the critical test. Since chances are
    // rounded up, 0.2 counts as 1.
    if (!performance.forceHit && !performance.forceHardHit) {
        if (roll < std::ceil(target.getTotalPower().missRate)) return HitType::MISS;
        const float missChance =
            (affinity == Element::WEAK ? WEAK_MISS_CHANCE : 0) + 100 * attacker.getStatusEffectValue(StatusType::MISS_UP);
        if (rollPercent() < std::ceil(missChance)) return HitType::MISS;
        roll = rollPercent();
    }
    if (roll < std::ceil(criticalChance(attacker, target, affinity))) return HitType::CRITICAL;
    // A forced hard hit may still have turned critical above, but it does not end as a normal one.
    if (affinity == Element::STRONG && rollPercent() < STRONG_HARD_CHANCE) return HitType::HARD;
    return performance.forceHardHit ? HitType::HARD : HitType::NORMAL;
}

float calculateDamage(const FighterState& attacker, FighterState& target, const std::vector<DamageCorrect>& terms, float bonus,
                      HitType hitType, const Element* element, bool ignoreDamageCut, double turnDamageRate) {
    const Power attackerPower = attacker.getTotalPower(), targetPower = target.getTotalPower();
    float base = 0;
    for (const DamageCorrect& term : terms) base += term.getBaseDamage(attacker, target, attackerPower, targetPower);
    base *= calculateDefense(attacker, target);

    // With a base of 500 after defence, a bonus of 0.1 and a hard hit, this is 500 * 1.4 = 700
    // plus up to 100. The spread is taken from the base, so bonuses do not widen it.
    float damage = base * (1 + bonus + hitBonus(hitType, attackerPower)) + base * SPREAD * randomFloat();
    if (element->getAffinity(*target.getElement()) == Element::WEAK) damage *= WEAK_FACTOR;
    if (element->elementType == attacker.getElement()->elementType) damage *= OWN_ELEMENT_FACTOR;
    // Asked for once per hit, because it also shows the name of the skill behind the cut. The cut
    // itself comes last, off the damage already raised: 1000 with a cut of 0.3 leaves 700.
    const float cutRate = ignoreDamageCut ? 0 : useDamageCut(target, element);
    if (attackerPower.damageUpRate > 0) damage += damage * attackerPower.damageUpRate;
    if (turnDamageRate > 0) damage = static_cast<float>(turnDamageRate * damage);
    if (cutRate > 0) damage -= damage * cutRate;
    return std::ceil(damage);
}

float useDamageCut(FighterState& target, const Element* element) {
    const FighterState::DamageCut& cut = target.getDamageCut(element);
    if (cut.rate <= 0) return 0;
    target.showPassiveSkill(cut.skill->getName());
    return cut.rate;
}

// --- Status effects

bool tryResist(const FighterState& performer, const FighterState& target) {
    // Resistance 40 against a hit rate of 10 gives 0.3. However high the hit rate, the chance to
    // resist stays at 0.15 or more.
    const float chance = (target.getTotalPower().effectResistance - performer.getTotalPower().effectHitRate) * 0.01f;
    return std::max(chance, LEAST_RESISTANCE) >= randomFloat();
}

bool tryImmunity(FighterState& target, StatusType type) {
    if (type <= StatusType::DEBUF) return false;
    if (const FighterState::StatusEffect* const effect = target.findStatusEffect(StatusType::IMMUNITY)) {
        target.showStatusEffectLabel(effect->master);
        target.playOneShotEffect("ef_bf_immunity.bmb");
        return true;
    }
    const FighterState::Immunity* const immunity = target.findImmunity(type);
    if (immunity) target.showPassiveSkill(immunity->skillName);
    return immunity;
}

bool tryStatusEffect(FighterState& performer, FighterState& target, const PerformSkill* performance, StatusType type, int turns,
                     float value, HitTestPolicy policy) {
    const auto* const master = rules().findStatusEffectByType(static_cast<int>(type));
    if (!master) return false;
    // `value` is this call's own copy. Each rate builds on the last: 100 with two rates of 0.1
    // becomes 121.
    if (type == StatusType::SHIELD && performance)
        performance->correct(PerformSkill::CorrectionType::SHIELD, [&value](float rate) { value += value * rate; });

    const bool isFixed = policy == HitTestPolicy::NO_TEST;
    if (!isFixed) {
        // Buffs are kept off by a ban alone; the other types have to get through first and then
        // meet immunity. In that order a resisted effect shows no immunity label.
        const bool isKeptOff = type < StatusType::DEBUF
                                   ? isInterrupted(target, *master)
                                   : !getsThrough(performer, target, performance, policy) || tryImmunity(target, type);
        if (isKeptOff) return false;
    }
    return target.addStatusEffect({master, turns, value}, &performer, isFixed);
}

int tryDeleteStatusEffect(FighterState& performer, FighterState& target, const PerformSkill* performance, StatusType type,
                          int count, HitTestPolicy policy, FighterState::StatusEffects* removedOut) {
    // Taking a buff away is hostile and has to get through; taking a debuff away needs no test.
    // Immunity plays no part here.
    if (type < StatusType::DEBUF && !getsThrough(performer, target, performance, policy)) return 0;
    return target.deleteStatusEffect(type, count, removedOut);
}

// --- Leaders

void applyLeaderSkill(const LeaderSkill& skill, BattleType battleType, FighterState& member) {
    if (!isMeantFor(skill.target, battleType, member)) return;
    Power& power = member._power;
    const float value = skill.value;
    // Percent of the present quantity, so two skills of 10 turn 1000 into 1210. The rates and
    // chances further down take the value as points instead: 15 and 10 make 25.
    const auto raise = [value](float& quantity) { quantity += quantity * value * 0.01f; };
    switch (skill.battleStatusType) {
        case BattleStatusType::HP:
            raise(power.hpMax);
            // Fills the fighter up, so a skill applied after damage was taken would heal it.
            power.hp = power.hpMax;
            member.updatePureHpMax();
            break;
        case BattleStatusType::ATTACK: raise(power.attack); break;
        case BattleStatusType::DEFENSE: raise(power.defense); break;
        case BattleStatusType::SPEED: raise(power.speed); break;
        case BattleStatusType::CRITICAL_RATE: power.criticalHitRate += value; break;
        case BattleStatusType::CRITICAL_DAMAGE: power.criticalHitDamage += value; break;
        case BattleStatusType::EFFECT_RESISTANCE: power.effectResistance += value; break;
        case BattleStatusType::EFFECT_HIT_RATE: power.effectHitRate += value; break;
        default: break;
    }
}

}  // namespace talvek::battle
