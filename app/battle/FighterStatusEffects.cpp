// The status effects and immunities of a `FighterState`.

#include "app/battle/FighterState.h"
#include "app/battle/Lists.h"
#include "app/battle/Numbers.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::battle {

namespace {

// At this size `storeOrRefresh` adds no entry and takes only effects of a type already in the
// list.
constexpr size_t MOST_EFFECTS = 10;
// Of the maximum of hit points, whatever the effect's own value.
constexpr float DAMAGE_A_TICK = 0.05f;

// Fractions that `addStatusEffect` fills in where an effect comes with the value 0. The rows of
// `DAMAGE` and `BURN` set the stored value, but `tickStatusEffect` works from the constant itself.
constexpr std::pair<StatusType, float> USUAL_VALUES[] = {
    {StatusType::ATTACK_UP, 0.5f},
    {StatusType::DEFENSE_UP, 0.7f},
    {StatusType::SPEED_UP, 0.3f},
    {StatusType::CRITICAL_DAMAGE_UP, 0.3f},
    {StatusType::CRITICAL_RATE_UP, 0.3f},
    {StatusType::CRITICAL_RESISTANCE_UP, 0.3f},
    {StatusType::REFLECT, 0.3f},
    {StatusType::HEAL, 0.15f},
    {StatusType::ATTACK_DOWN, 0.5f},
    {StatusType::DEFENSE_DOWN, 0.7f},
    {StatusType::SPEED_DOWN, 0.3f},
    {StatusType::CRITICAL_RATE_DOWN, 0.3f},
    {StatusType::CRITICAL_DAMAGE_DOWN, 0.3f},
    {StatusType::CRITICAL_RESISTANCE_DOWN, 0.3f},
    {StatusType::MISS_UP, 0.3f},
    {StatusType::DAMAGE, DAMAGE_A_TICK},
    {StatusType::BURN, DAMAGE_A_TICK},
};

float usualValue(StatusType type) {
    for (const auto& [listed, value] : USUAL_VALUES)
        if (listed == type) return value;
    // A type outside the table keeps the value 0.
    return 0;
}

// These are also the only ones that stack.
bool hurtsOverTime(StatusType type) { return type == StatusType::DAMAGE || type == StatusType::BURN; }

// `BUF` and `DEBUF` stand for whole groups here, and `DEBUF` is also the border between them, so
// the order of the enumerators matters. Any other kind has to match exactly.
bool isOfKind(StatusType type, StatusType kind) {
    if (kind == StatusType::BUF) return type < StatusType::DEBUF;
    if (kind == StatusType::DEBUF) return type > StatusType::DEBUF;
    return type == kind;
}

}  // namespace

// --- Adding

bool FighterState::addStatusEffect(StatusEffect effect, FighterState* performer, bool fixed) {
    // A fixed effect skips the immunities. Otherwise the blocking category gives the label for the
    // tag, and nothing about the fighter's effects changes.
    const ImmunityCategory* const category = fixed ? nullptr : findImmunityCategory(effect.master->type);
    if (category) {
        showTag(false, category->label, TAG_RED);
        return false;
    }
    // Zero counts as no value given, so a script cannot ask for an `ATTACK_UP` of 0: it becomes
    // 0.5.
    if (effect.value == 0) effect.value = usualValue(effect.master->type);
    if (!applyInstantEffect(effect)) storeOrRefresh(effect, performer);
    updateIdleState();
    // True says that no immunity blocked it. `storeOrRefresh` may still have left the list as it
    // was.
    return true;
}

// False for an effect that lasts.
bool FighterState::applyInstantEffect(const StatusEffect& effect) {
    // Gauge changes are labelled whatever they did; changes of skill turns only where
    // `addSkillTurns` gives more than 0.
    bool hasChanged = true;
    switch (effect.master->type) {
        // The value is a share of the full gauge: 0.25 with a `gaugeMax` of 1000 asks for 250.
        case StatusType::GAUGE_UP: addGauge(_power.gaugeMax * effect.value, true); break;
        case StatusType::GAUGE_DOWN: addGauge(-(effect.value * _power.gaugeMax), true); break;
        // Here the value is a number of turns, cut towards zero: 1.9 takes off 1, and 0.5 takes
        // off none.
        case StatusType::SKILL_CHARGE_DOWN: hasChanged = addSkillTurns(-truncated(effect.value), 0, true) > 0; break;
        case StatusType::SKILL_CHARGE_UP: hasChanged = addSkillTurns(truncated(effect.value), 0, true) > 0; break;
        default: return false;
    }
    if (hasChanged) showStatusEffectLabel(effect.master);
    return true;
}

// Ends in one of three ways: the entry of the type is overwritten, a stack is prolonged, or a new
// entry is added.
void FighterState::storeOrRefresh(const StatusEffect& effect, FighterState* performer) {
    const StatusType type = effect.master->type;
    const bool isFull = _statusEffects.size() >= MOST_EFFECTS;
    StatusEffect* const stored = findStatusEffect(type);
    // Leaves before the provoker is set and the label shown, so a taunt that finds no room has no
    // effect.
    if (isFull && !stored) return;
    // Also where the stored taunt is the longer one: the last taunter draws the attack.
    if (type == StatusType::PROVOKE && ASSERTED(performer)) _provoker = performer;

    if (stored && !hurtsOverTime(type)) {
        // On equal turns the newer one wins and brings its value. With 3 turns stored, one of 2
        // changes nothing here, though its label still appears. The entry is overwritten in place
        // and so keeps its position.
        if (effect.turns >= stored->turns) {
            *stored = {effect.master, effect.turns, effect.value};
            onStatusEffectTurnsChanged(*stored);
        }
    } else if (isFull) {
        // `stored` cannot be null here, since a full list without the type has already returned.
        refreshShortestStack(effect);
    } else {
        // The list holds its own copy. Sharing it lets `progressStatusEffect` and
        // `eraseStatusEffect` go on using an effect that has left the list.
        onStatusEffectStored(*_statusEffects.emplace_back(std::make_shared<StatusEffect>(effect)));
    }
    showStatusEffectLabel(effect.master);
}

// Needs an effect of the type in the list. It starts from the first of them and moves on to
// shorter ones with the same master. With stacks of 3, 1 and 2 turns, a new one of 4 turns makes
// them 3, 4 and 2.
void FighterState::refreshShortestStack(const StatusEffect& effect) {
    StatusEffect* shortest = findStatusEffect(effect.master->type);
    for (const auto& stored : _statusEffects)
        if (stored->master == effect.master && stored->turns < shortest->turns) shortest = stored.get();
    // A stack is never shortened, and its value stays as it was.
    if (shortest->turns >= effect.turns) return;
    shortest->turns = effect.turns;
    onStatusEffectTurnsChanged(*shortest);
}

// --- Removing

int FighterState::deleteStatusEffect(StatusType type, int count, StatusEffects* removedOut) {
    std::vector<StatusEffects::iterator> doomed;
    for (auto position = _statusEffects.begin(); position != _statusEffects.end(); ++position)
        if (isOfKind((*position)->master->type, type)) doomed.push_back(position);
    // Draws one number for each match after the first, even where all of them go: 5 matches take 4
    // draws.
    shuffle(doomed, randomGenerator());
    // A count of 0 or less means no limit. With 5 matches and a count of 2, the first 2 after
    // shuffling are taken.
    if (count > 0 && doomed.size() > static_cast<size_t>(count)) doomed.resize(count);

    for (auto last = doomed.rbegin(); last != doomed.rend(); ++last) {
        const std::shared_ptr<StatusEffect> effect = **last;
        // Removal ends the taunt's hold at once, unlike running out of turns, which goes straight
        // to `eraseStatusEffect`.
        if (effect->master->type == StatusType::PROVOKE) _provoker = nullptr;
        if (removedOut) removedOut->push_back(effect);
        eraseStatusEffect(*last);
    }
    return doomed.size();
}

// Two calls, as each kind covers one side of the border; the 0 lifts the limit.
void FighterState::clearStatusEffects() {
    deleteStatusEffect(StatusType::BUF, 0);
    deleteStatusEffect(StatusType::DEBUF, 0);
}

FighterState::StatusEffects::iterator FighterState::eraseStatusEffect(StatusEffects::iterator position) {
    // Keeps the effect alive for the callback, which runs when the list has already let go of it.
    const std::shared_ptr<StatusEffect> effect = *position;
    const auto next = _statusEffects.erase(position);
    onStatusEffectRemoved(*effect);
    updateIdleState();
    return next;
}

// Compares addresses, not types, so that stacks of one type are told apart. Gives the end of the
// list for an effect that has left it.
FighterState::StatusEffects::iterator FighterState::positionOf(const StatusEffect* effect) {
    return std::find_if(_statusEffects.begin(), _statusEffects.end(),
                        [effect](const auto& each) { return each.get() == effect; });
}

// --- Passing of turns

void FighterState::progressStatusEffect(MasterEffect::Timing timing) {
    // A tick can break a shield or wake a passive skill, and so change the list.
    const StatusEffects before = _statusEffects;
    const auto isBorne = [this](const auto& effect) { return positionOf(effect.get()) != _statusEffects.end(); };
    for (const auto& effect : before) {
        // Fresh effects neither tick nor count down until `clearStatusEffectFresh` has run.
        if (effect->master->timing != timing || effect->fresh || !isBorne(effect)) continue;
        // Once the fighter has fallen, this effect and those after it keep their turns.
        if (!tickStatusEffect(*effect)) return;
        // The tick may have removed this very effect, and `eraseStatusEffect` must not be given
        // the end of the list.
        if (!isBorne(effect)) continue;
        // The tick comes before the countdown, so a burn of 2 turns hurts twice: at 2, then at 1,
        // after which it is erased.
        effect->turns = sum(effect->turns, -1);
        // A taunt that ends here keeps its provoker for the choice that follows.
        if (effect->turns <= 0)
            eraseStatusEffect(positionOf(effect.get()));
        else
            onStatusEffectTurnsChanged(*effect);
    }
}

// False when it took the last hit points.
bool FighterState::tickStatusEffect(const StatusEffect& effect) {
    if (effect.master->type == StatusType::HEAL) heal(truncated(_power.hpMax * effect.value), false);
    if (!hurtsOverTime(effect.master->type)) return true;
    // With an `hpMax` of 1010 this is 50.5, cut to 50.
    const int amount = truncated(_power.hpMax * DAMAGE_A_TICK);
    damage(amount, HitType::NORMAL, nullptr, DamageAnimation::DEFAULT, 1);
    showTag(false, sentence("%s %d", effect.master->label.c_str(), amount), TAG_BLUE);
    return _power.hp > 0;
}

void FighterState::clearStatusEffectFresh() {
    for (const auto& effect : _statusEffects) effect->fresh = false;
}

// --- Finding

FighterState::StatusEffect* FighterState::findStatusEffect(StatusType type) const {
    // Gives the first in the order of the list, which for stacks need not be the longest. The
    // pointer is to the list's own object.
    for (const auto& effect : _statusEffects)
        if (effect->master->type == type) return effect.get();
    return nullptr;
}

// 0 stands both for no such effect and for one without a value; `findStatusEffect` tells them
// apart.
float FighterState::getStatusEffectValue(StatusType type) const {
    const StatusEffect* const effect = findStatusEffect(type);
    return effect ? effect->value : 0;
}

int FighterState::countStatusEffect(StatusType type) const {
    return std::count_if(_statusEffects.begin(), _statusEffects.end(),
                         [type](const auto& effect) { return isOfKind(effect->master->type, type); });
}

// --- Immunities

bool FighterState::ImmunityCategory::blocks(StatusType debuff) const {
    switch (type) {
        case Type::ALL: return true;
        case Type::ICON: return debuff != StatusType::GAUGE_DOWN && debuff != StatusType::SKILL_CHARGE_UP;
        // A range, so it depends on the order of the enumerators from `STUN` to `SLEEP`.
        case Type::STUN: return debuff >= StatusType::STUN && debuff <= StatusType::SLEEP;
        case Type::DAMAGE: return hurtsOverTime(debuff);
        case Type::UNIT: return debuff == unit;
    }
    return false;
}

const FighterState::Immunity* FighterState::findImmunity(StatusType type) const {
    for (const Immunity& immunity : _immunities)
        if (immunity.statusEffect->type == type) return &immunity;
    return nullptr;
}

const FighterState::ImmunityCategory* FighterState::findImmunityCategory(StatusType type) const {
    // Types before `DEBUF` are never blocked, not even by `ALL`.
    if (type < StatusType::DEBUF) return nullptr;
    // The earliest category added that blocks the type wins, and its label is the one shown.
    for (const ImmunityCategory& category : _immunityCategories)
        if (category.blocks(type)) return &category;
    return nullptr;
}

bool FighterState::hasImmunityCategory(ImmunityCategory::Type type) const {
    return std::any_of(_immunityCategories.begin(), _immunityCategories.end(),
                       [type](const ImmunityCategory& category) { return category.type == type; });
}

void FighterState::addImmunityCategory(ImmunityCategory::Type type, const std::string& label) {
    const char* const usualLabel = type == ImmunityCategory::Type::STUN ? "행동불능 면역" : "면역";
    _immunityCategories.push_back({type, label.empty() ? usualLabel : label});
}

void FighterState::addImmunityCategoryUnit(StatusType type, const std::string& label) {
    addImmunityCategory(ImmunityCategory::Type::UNIT, label);
    // Relies on `addImmunityCategory` having just appended the entry.
    _immunityCategories.back().unit = type;
}

// Gives scripts a global for each type that has a master row with a label, holding the type's
// number.
void FighterState::setupLuaEnvironment(LuaEngine* lua) {
    for (int type = 0; type < static_cast<int>(StatusType::NUM); ++type) {
        const MasterEffect* const effect = rules().findStatusEffectByType(type);
        if (effect && !effect->label.empty()) lua->setGlobal(effect->name, type);
    }
}

}  // namespace talvek::battle
