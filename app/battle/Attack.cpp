/*
 * Carries out one blow against a list of targets, one after the other. For each, the passive
 * skills run first, then the damage is calculated, applied and reflected, and then come the later
 * passives, the counter and the runes. The shared `Result` of the performance is the channel
 * between these steps: `calculate` writes the hit type and damage there, and `apply` replaces the
 * damage with what was really dealt. Flags and temporary power last for one `strike` and are put
 * back at its end.
 */
#include "app/battle/Attack.h"

#include "app/battle/Fight.h"
#include "app/battle/Lists.h"
#include "app/battle/Numbers.h"
#include "app/battle/Rules.h"
#include "lib/Korean.h"

namespace talvek::battle {

using PassiveChance = Performances::PassiveChance;

namespace {

constexpr float CLOSE_UP_LABEL_SCALE = 1.2f;

}  // namespace

Attack::Attack(PerformSkill& performance)
    : _performance(performance), _fight(*performance.fight), _performer(*performance.performer()), _result(performance.result) {
    // Summed up once, so the same bonus goes into each hit of this object.
    performance.correct(PerformSkill::CorrectionType::DAMAGE, [this](float value) { _bonus += value; });
}

void Attack::strike(const Fighters& targets) {
    _result.elementType = static_cast<int>(_performer.getElement()->elementType);
    // Without damage terms nobody is hit, and `calculate` may rely on there being a first term.
    // The reset below runs in either case.
    if (!_performance.damageCorrects.empty())
        for (FighterState* const target : targets) hit(*target);
    resetForNextBlow();
}

void Attack::hit(FighterState& target) {
    // Before the calculation, so that what these skills change still counts for this hit.
    callPassivesBefore(target);
    calculate(target);
    if (_result.hitType == HitType::CRITICAL) {
        ++_result.numCritical;
        _isCritical = true;
        _fight.view.onCriticalHit();
    }
    const int applied = apply(target);
    reflect(target, applied);
    // Judged after the reflection and before the later passives, which may still change the hit
    // points.
    if (target._power.hp <= 0) _result.defeated.push_back(&target);

    _fight.performances.performPassiveSkill(_performer, PassiveChance::POST_ATTACK, &target);
    _fight.performances.performPassiveSkill(target, PassiveChance::POST_DEFENSE);
    // The counter is merely noted on the target here, and outside a turn not even that.
    if (_fight.turns.inTurn && target.findStatusEffect(StatusType::COUNTER)) target._counterAttack = {&_performer, "반격"};
    useRunes(target, applied);
    if (_result.hitType != HitType::MISS && _fight.hitstopFrames > 0) {
        _performer.hitstop(_fight.hitstopFrames);
        target.hitstop(_fight.hitstopFrames);
    }
    // The target's temporary power ends with its own hit; the performer's stays until the last
    // target has been hit.
    target.resetTemporaryPower();
}

void Attack::callPassivesBefore(FighterState& target) {
    Performances& performances = _fight.performances;
    performances.performPassiveSkill(_performer, PassiveChance::PRE_ATTACK, &target);
    performances.performPassiveSkill(target, PassiveChance::PRE_DEFENSE);
    for (FighterState* const member : _fight.getFriendGroupFor(target).members)
        if (member != &target) performances.performPassiveSkill(*member, PassiveChance::PRE_DEFENSE_FRIEND, &target);
}

// The kind and the amount of the hit, into the result.
void Attack::calculate(FighterState& target) {
    const parameter::master::Element* const element = _performance.data->master->element;
    // An unignorable cut wins over a skill that ignores cuts.
    const bool bypassesCut = _performance.ignoreDamageCut && !target.getDamageCut(element).unignorable;
    const DamageCorrect& first = _performance.damageCorrects.front();
    // The first term decides. Fixed damage returns before the hit test, so it can neither miss nor
    // be critical, and the bonus and the sudden-death rate don't touch it.
    if (first.type == DamageCorrect::Type::FIX_DAMAGE) {
        const int amount = truncated(first.rate);
        const float cutRate = bypassesCut ? 0 : useDamageCut(target, element);
        _result.hitType = HitType::NORMAL;
        // The cut is rounded up, in the target's favor: 105 with a cut of 0.1 loses 11, not 10,
        // and deals 94.
        _result.damage = sum(amount, -truncated(std::ceil(cutRate * amount)));
        return;
    }
    // A negative bonus skips the test, so such a hit is plain: no miss and no critical.
    _result.hitType = _bonus < 0 ? HitType::NORMAL : testHitType(_performer, target, _performance);
    _result.damage = truncated(calculateDamage(_performer, target, _performance.damageCorrects, _bonus, _result.hitType, element,
                                               bypassesCut, _fight.extraRule.turnDamageRate));
}

int Attack::apply(FighterState& target) {
    const bool isSeenAlone = _fight.view.isCloseUp() && _performance.involvedTargets[target._side].size() == 1;
    const int applied = target.damage(_result.damage, _result.hitType, &target, _performance.damageAnimation,
                                      isSeenAlone ? CLOSE_UP_LABEL_SCALE : 1);
    // From here on the result holds what `damage` reported, not what was calculated. `totalDamage`
    // adds up over the whole result, `_total` over this object.
    _result.damage = applied;
    _result.totalDamage = sum(_result.totalDamage, applied);
    _total = sum(_total, applied);
    if (applied > 0) target.playDamageVoice();
    return applied;
}

void Attack::reflect(FighterState& target, int applied) {
    const FighterState::StatusEffect* const mirror = target.findStatusEffect(StatusType::REFLECT);
    if (!mirror) return;
    // A share of the damage dealt: 200 with a value of 0.25 throws back 50.
    _performer.reflectedDamage(truncated(applied * mirror->value));
    target.playOneShotEffect("ef_bf_reflection.bmb");
}

void Attack::useRunes(FighterState& target, int applied) {
    const EffectivePower& runes = _performer._effectivePower;
    if (runes.drainRate > 0) {
        // The rate is in percent and the result is rounded up: 130 damage at a rate of 5 gives
        // 6.5, so 7 hit points.
        const int drained = truncated(std::ceil(applied * runes.drainRate * 0.01f));
        _performer.addHp(drained);
        _performer.showTag(true, sentence("흡혈 %d", drained), FighterState::TAG_RED);
    }
    // The count comes first, so nothing is rolled for a target whose count has moved past 1.
    if (runes.stunRate > 0 && target._damagedCount == 1 && runes.stunRate > rollPercent())
        tryStatusEffect(_performer, target, &_performance, StatusType::STUN, 1, 0, HitTestPolicy::TEST_IMMUNITY);
}

void Attack::resetForNextBlow() {
    _performer.resetTemporaryPower();
    // These hold for one blow against all its targets; a skill with several blows has to set them
    // again before each.
    _performance.forceHit = _performance.forceHardHit = _performance.forceCritical = false;
    _performance.damageAnimation = DamageAnimation::DEFAULT;
    _fight.hitstopFrames = Fight::DEFAULT_HITSTOP_FRAMES;
}

}  // namespace talvek::battle
