/*
 * Builds a fighter's numbers from its record and works out what hits, heals, gauge steps and
 * cool-downs do to them. A hit in damage() runs through a fixed chain: flat extras, waking, BRAND,
 * INVINCIBLE, shields, and only then the hit points. Reaching 0 hit points does not fell the
 * fighter; that takes a separate die(), and heal() raises it again. The lasting numbers in _power
 * and the temporary ones stay apart until getTotalPower() adds them. Each change is reported
 * through virtual hooks after the state is updated, apart from those that show a number first.
 */
#include "app/battle/FighterState.h"

#include "app/battle/Numbers.h"
#include "app/battle/PerformSkill.h"
#include "app/battle/TurnOrder.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::battle {

namespace master = parameter::master;

namespace {

// Both ends of each range are inclusive.
constexpr int FIRST_ACTIVE_TYPE = 2, LAST_ACTIVE_TYPE = 4, FIRST_PASSIVE_TYPE = 5, LAST_PASSIVE_TYPE = 6;
constexpr int ALL_TURNS = 255;

// RECAST corrections for the skill's level shorten the wait, each cut to whole turns before it is
// subtracted: 5 turns with corrections of 1.5 and 1 leave 3.
int chargeTurnsOf(const master::Skill& skill, int level) {
    int turns = skill.turnCount;
    for (const auto* const correction : PerformSkill::findCorrections(skill.skillId, level, PerformSkill::CorrectionType::RECAST))
        turns -= truncated(correction->effectValue);
    return turns;
}

}  // namespace

const Color3B FighterState::TAG_RED{255, 120, 110};
const Color3B FighterState::TAG_BLUE{170, 231, 254};

// --- Skill

Skill::Skill() = default;
// Defined here because the header only forward-declares LuaEngine, whose full type is needed to
// release `lua`.
Skill::~Skill() = default;

bool Skill::isLeader() const { return master->skillType == parameter::master::Skill::TYPE_LEADER; }

bool Skill::isActive() const { return master->skillType >= FIRST_ACTIVE_TYPE && master->skillType <= LAST_ACTIVE_TYPE; }

bool Skill::isPassive() const { return master->skillType >= FIRST_PASSIVE_TYPE && master->skillType <= LAST_PASSIVE_TYPE; }

// A passive skill gets the word for "automatic" on a line of its own above the name.
std::string Skill::getName() const { return isPassive() ? "자동\n" + master->name : master->name; }

// A charge of 4 leaves 3 turns to wait; a charge of 1 or less leaves the skill ready.
// addSkillTurns() caps at the same chargeTurns - 1.
void Skill::applyChargeTurns() {
    if (chargeTurns > 1) remainingTurns = chargeTurns - 1;
}

// --- Building

FighterState::FighterState() = default;
FighterState::~FighterState() = default;

// The record is stored first because the three steps below read it. Skills are appended without
// clearing the list, so a second call would double them.
void FighterState::build(const parameter::user::BattleCharacter* record) {
    _data = record;
    _immunityCategories.clear();
    buildPower();
    buildSkills();
    buildRuneSets();
}

void FighterState::buildPower() {
    using Status = master::BattleStatusType;
    const auto status = [this](Status type) { return _data->getStatus(type) + _data->getStatusRune(type); };
    _power.reset();
    _power.gaugeMax = TurnOrder::GAUGE_MAX;
    _power.hp = _power.hpMax = status(Status::HP);
    _power.attack = status(Status::ATTACK);
    _power.defense = status(Status::DEFENSE);
    _power.speed = status(Status::SPEED);
    _power.criticalHitRate = status(Status::CRITICAL_RATE);
    _power.criticalHitDamage = status(Status::CRITICAL_DAMAGE);
    _power.effectResistance = status(Status::EFFECT_RESISTANCE);
    _power.effectHitRate = status(Status::EFFECT_HIT_RATE);
    // Comes after hpMax is set, since it copies that value as the base for later cuts.
    updatePureHpMax();
}

void FighterState::buildSkills() {
    auto learned = _data->skills;
    // Sorts a copy, so the record keeps its order; skills with equal slots stay in the order they
    // had.
    std::stable_sort(learned.begin(), learned.end(),
                     [](const auto& a, const auto& b) { return a.skillSlotType < b.skillSlotType; });
    int activeCount = 0;
    for (const auto& row : learned) {
        // Another player's fighter may know a skill that these tables lack.
        if (!row.skill) continue;
        if (row.skillSlotType < 0) assertFailed("skill.slot >= 0", __FILE__, __LINE__);
        // Held by pointer, so a Skill's address survives the growth of the list.
        Skill& skill = *_skills.emplace_back(std::make_unique<Skill>());
        skill.master = row.skill;
        skill.owner = this;
        skill.level = row.skillLevel;
        // Counts active skills only: passive, active, active in slot order get -1, 0, 1.
        skill.index = skill.isActive() ? activeCount++ : -1;
        skill.chargeTurns = chargeTurnsOf(*row.skill, row.skillLevel);
    }
}

// Sets of the same type add up, so two with a value of 15 give 30.
void FighterState::buildRuneSets() {
    _effectivePower.reset();
    for (const master::RuneSetEffect* const set : _data->getSetEffectList()) {
        if (set->runeType == master::RuneType::STUN) _effectivePower.stunRate += set->setEffectValue;
        if (set->runeType == master::RuneType::HP_DRAIN) _effectivePower.drainRate += set->setEffectValue;
        if (set->runeType == master::RuneType::EXTRA_TURN) _effectivePower.extraTurnRate += set->setEffectValue;
    }
}

// --- Numbers

bool FighterState::canAction() const {
    for (const StatusType hindrance : {StatusType::STUN, StatusType::FREEZE, StatusType::SLEEP})
        if (findStatusEffect(hindrance)) return false;
    // The hit points are checked as well, because _alive stays true at 0 until die() is called.
    return _alive && _power.hp > 0;
}

// Works on a copy and rounds once, after the sum, so that fractions of both parts join before
// rounding.
Power FighterState::getTotalPower() const {
    Power total = _power;
    total += _temporaryPower;
    total.ceil();
    return total;
}

float FighterState::getHpRate() const { return _power.hpMax > 0 ? _power.hp / _power.hpMax : 0; }

// _healEnhances is not touched here and outlasts this call.
void FighterState::resetTemporaryPower() {
    _temporaryPower.reset();
    _extendDamages.clear();
    _bufVoicePlayed = false;
    _damageCuts.fill({});
}

// The rate is the total cut so far, measured from the pure maximum, so steps do not compound: from
// 1000, a cut of 0.25 gives 750 and a following 0.5 gives 500, not 375. Current hit points only
// come down to the new maximum.
void FighterState::cutHpMax(double cutRate) {
    _power.hpMax = static_cast<float>(std::ceil(_pureHpMax * (1 - cutRate)));
    _power.hp = std::min(_power.hp, _power.hpMax);
    onHpMaxCut(static_cast<float>(1 - cutRate));
}

FighterState::DamageCut& FighterState::getDamageCut(const master::Element* element) {
    // Element types count from 1. A type of 0 wraps to a huge unsigned number, so the single
    // comparison below catches both ends.
    const size_t slot = static_cast<size_t>(element->elementType) - 1;
    return _damageCuts[ASSERTED(slot < _damageCuts.size()) ? slot : 0];
}

// Looks up without inserting; a key that was not set reads as 0.
float FighterState::getUserValue(const std::string& key) const {
    const auto found = _userValues.find(key);
    return found != _userValues.end() ? found->second : 0;
}

// --- Hit points

void FighterState::addHp(float delta) {
    _power.hp = std::max(0.f, std::min(_power.hpMax, _power.hp + delta));
    onHpChanged();
}

int FighterState::damage(int amount, HitType hitType, const FighterState* source, DamageAnimation animation, float labelScale) {
    // Counts hits that are absorbed later, too.
    ++_damagedCount;
    for (const ExtendDamage& extension : _extendDamages) {
        // Added ahead of BRAND and the shields, so the extra damage is raised and absorbed along
        // with the rest.
        amount = sum(amount, extension.damage);
        extension.skill->owner->showPassiveSkill(extension.skill->getName());
    }
    // Stands before the absorbing steps, so even a hit that takes no hit points wakes the sleeper.
    if (const StatusEffect* const sleep = findStatusEffect(StatusType::SLEEP); sleep && source)
        eraseStatusEffect(positionOf(sleep));
    if (const StatusEffect* const brand = findStatusEffect(StatusType::BRAND)) amount = raisedBy(amount, brand->value);
    // Returns before the shields, which therefore lose nothing to this hit.
    if (const StatusEffect* const invincible = findStatusEffect(StatusType::INVINCIBLE)) {
        showStatusEffectLabel(invincible->master);
        onAbsorbed();
        return 0;
    }
    amount = absorbByShields(amount);
    // A hit that is wholly absorbed shows no number, runs no callback and adds nothing to the
    // total.
    if (amount <= 0) return amount;

    if (source) {
        onDamageShown(amount, hitType, labelScale);
        showHitTypeLabel(hitType);
    }
    // At 0 hit points a further hit skips the loss and its callback, yet still counts in
    // _totalDamaged, which thus includes overkill.
    if (_power.hp > 0) loseHp(amount);
    _totalDamaged = sum(_totalDamaged, amount);
    if (!findStatusEffect(StatusType::FREEZE)) onDamageMotion(hitType, source ? animation : DamageAnimation::NONE);
    return amount;
}

// What gets through.
int FighterState::absorbByShields(int amount) {
    // Shields are used up one after another. If a shield of 100 is found first and one of 50 next,
    // a hit of 120 breaks the first, and the remaining 20 leave the second at 30. A shield exactly
    // as strong as the hit is not broken.
    const MasterEffect* broken = nullptr;
    while (StatusEffect* const shield = findStatusEffect(StatusType::SHIELD)) {
        const int strength = truncated(shield->value);
        if (strength >= amount) {
            shield->value -= amount;
            onAbsorbed();
            showStatusEffectLabel(shield->master);
            return 0;
        }
        // Kept before erasing, since the shield may not be used afterwards. The label is shown
        // once, for the last one broken.
        broken = shield->master;
        eraseStatusEffect(positionOf(shield));
        onShieldBroken();
        amount = sum(amount, -strength);
    }
    if (broken) showStatusEffectLabel(broken);
    return amount;
}

// PATIENT turns a deadly hit into one that leaves 1 hit point: with 30 left, a hit of 50 takes 29.
// The callback runs in that case too.
void FighterState::loseHp(int amount) {
    const StatusEffect* const patient = findStatusEffect(StatusType::PATIENT);
    if (patient && _power.hp <= amount) {
        showStatusEffectLabel(patient->master);
        addHp(-(_power.hp - 1));
    } else {
        addHp(-amount);
    }
    call(_damagedCallback, this);
}

// Having no source, the hit shows no number of its own, so the tag does; it names the amount
// before BRAND and shields.
void FighterState::reflectedDamage(int amount) {
    damage(amount, HitType::NORMAL, nullptr, DamageAnimation::DEFAULT, 1);
    showTag(true, sentence("반사 %d", amount), TAG_BLUE);
}

bool FighterState::heal(int amount, bool force) {
    // The living and the fallen are stopped by different bans, so the choice depends on _alive
    // before anything is healed.
    const StatusEffect* const ban = findStatusEffect(_alive ? StatusType::INTERRUPT_HEAL : StatusType::INTERRUPT_REBORN);
    if (ban && !force) {
        showStatusEffectLabel(ban->master);
        return false;
    }
    for (const HealEnhance& enhancement : _healEnhances) {
        showPassiveSkill(enhancement.skillName);
        amount = raisedBy(amount, enhancement.rate);
    }
    // Applied on top of the amount that the enhancements have already raised, not on the original
    // one.
    if (const float rate = getTotalPower().healEnhanceRate; rate > 0) amount = raisedBy(amount, rate);
    if (amount > 0) {
        onHealShown(amount);
        addHp(amount);
    }
    // Needs the hit points added above. A heal of 0 leaves the fallen down but still returns true.
    if (!_alive && _power.hp > 0) {
        _alive = true;
        onRevived();
    }
    return true;
}

void FighterState::die() {
    if (!_alive) return;
    clearStatusEffects();
    // Reads extraTurnTaken before the next line clears it: a fighter that had taken an extra turn
    // falls with a chance of 1, others with 0.
    _effectivePower.extraTurnChance = _effectivePower.extraTurnTaken ? 1 : 0;
    _effectivePower.extraTurnTaken = false;
    _alive = false;
    onFallen();
}

void FighterState::reset() {
    // Forced: a ban that was laid on the fallen must not eat a continue that is paid for.
    heal(truncated(_power.hpMax), true);
    clearGauge();
    // The large negative delta is clamped at 0, which makes the skills ready.
    addSkillTurns(-ALL_TURNS, 0, false);
}

// --- Turn gauge

void FighterState::addGauge(float delta, bool animate) {
    // Bounded below only; the gauge may pass gaugeMax.
    _power.gauge = std::max(0.f, _power.gauge + delta);
    onGaugeChanged(animate);
}

void FighterState::clearGauge() {
    _power.gauge = 0;
    onGaugeChanged(false);
}

void FighterState::fillGauge() {
    _power.gauge = _power.gaugeMax;
    onGaugeChanged(false);
}

// The slowdown acts on the speed already raised: 100 with 0.5 up and 0.5 down becomes 150, then
// 75.
void FighterState::progressGauge(float tick) {
    float speed = getTotalPower().speed;
    speed += speed * getStatusEffectValue(StatusType::SPEED_UP);
    speed -= speed * getStatusEffectValue(StatusType::SPEED_DOWN);
    addGauge(speed * tick, false);
}

// --- Skills

Skill* FighterState::getLeaderSkill() const {
    for (const auto& skill : _skills)
        if (skill->isLeader()) return skill.get();
    return nullptr;
}

std::vector<Skill*> FighterState::getActiveAttackSkillList() const {
    std::vector<Skill*> ready;
    // A negative turnCount in the table keeps a skill out of the choice even when no turns remain.
    for (const auto& skill : _skills)
        if (skill->isActive() && skill->master->turnCount >= 0 && skill->remainingTurns == 0) ready.push_back(skill.get());
    return ready;
}

Skill* FighterState::getFirstAttackSkill() const {
    const std::vector<Skill*> ready = getActiveAttackSkillList();
    return ready.empty() ? nullptr : ready.front();
}

// With a charge of 4 and 2 turns left, a delta of 5 stops at 3. A `minRemaining` of 1 passes over
// ready skills, so they are not put back on cool-down.
int FighterState::addSkillTurns(int delta, int minRemaining, bool respectDisabledFlag) {
    int changed = 0;
    for (const auto& skill : _skills) {
        if (skill->remainingTurns < minRemaining) continue;
        if (respectDisabledFlag && skill->master->disabledDecrementRecastFlag) continue;
        // The outer max comes last, so a charge of 0, whose cap would be -1, still gives 0.
        const int remaining = std::max(0, std::min(skill->chargeTurns - 1, sum(skill->remainingTurns, delta)));
        if (std::exchange(skill->remainingTurns, remaining) != remaining) ++changed;
    }
    return changed;
}

// Under SILENCE the cool-downs stand still.
void FighterState::progressSkillTurns() {
    if (!findStatusEffect(StatusType::SILENCE)) addSkillTurns(-1, 0, false);
}

// --- Showing

void FighterState::showHitTypeLabel(HitType hitType) {
    if (hitType == HitType::RESIST) showTag(true, "저항", TAG_RED);
}

void FighterState::showStatusEffectLabel(const MasterEffect* effect) {
    // Types ordered before DEBUF in the enumeration count as positive, so their order matters
    // here.
    showTag(effect->type < StatusType::DEBUF, effect->label, effect->color);
}

// A `first` of 7 plays battle_007 or battle_008.
void FighterState::playBattleVoice(int first) { playVoice(format("battle_%03d", randomInt() % 2 == 1 ? first : first + 1)); }

}  // namespace talvek::battle
