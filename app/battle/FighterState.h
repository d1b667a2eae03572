#pragma once

#include <array>
#include <bitset>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/battle/Power.h"
#include "app/parameter/BattleResult.h"
#include "app/parameter/master/SkillTables.h"
#include "engine/base/ByteBuffer.h"

namespace talvek {
class LuaEngine;
}

namespace talvek::battle {

class FighterState;
using Fighters = std::vector<FighterState*>;
using StatusType = parameter::master::StatusEffect::Type;

enum Side : int { PLAYER_SIDE, ENEMY_SIDE, SIDE_COUNT };

// All that the rules know of one fighter: its numbers, skills and status effects, and what hits and heals do to them.
// Nothing here is seen or heard; the fighter on the stage derives from it and fills the empty virtual functions.
class FighterState {
public:
    using Power = battle::Power;
    using EffectivePower = battle::EffectivePower;
    using MasterEffect = parameter::master::StatusEffect;

    enum class HitType : int32_t { NORMAL, CRITICAL, HARD, MISS, RESIST };
    // Scripts may pass any number; the others play nothing.
    enum class DamageAnimation : int32_t { NONE, DEFAULT, HIT_RIGHT, HIT_LEFT, BLOW_OFF };

    // The colours of tags that have no status effect to take one from.
    static const Color3B TAG_RED;
    static const Color3B TAG_BLUE;

    // A skill as this fighter has it.
    struct Skill {
        // What the script does, as its rehearsals showed.
        enum EffectType : int { DAMAGE, HEAL, REVIVE, BUF, DEBUF, DELETE_BUF, DELETE_DEBUF, EFFECT_TYPE_COUNT };

        const parameter::master::Skill* master = nullptr;
        FighterState* owner = nullptr;
        // Among the active skills; -1 for any other.
        int index = -1;
        int level = 0;
        // 0 is ready.
        int remainingTurns = 0;
        int chargeTurns = 0;
        // Seconds that the running script still waits.
        float waitTimer = 0;
        // How far from its target the script stops the performer; 0 if it stays where it is.
        float moveDistance = 0;
        bool isRanged = true;
        std::bitset<EFFECT_TYPE_COUNT> effectTypes;
        std::shared_ptr<const ByteBuffer> script;
        // The coroutine of the last performance; a passive skill's own state.
        RefPtr<LuaEngine> lua;

        Skill();
        ~Skill();
        bool isLeader() const;
        bool isActive() const;
        bool isPassive() const;
        // As a banner shows it.
        std::string getName() const;
        const std::string& getScriptPath() const { return master->scriptPath; }
        // Starts the cool-down.
        void applyChargeTurns();
    };

    struct StatusEffect {
        const MasterEffect* master = nullptr;
        int turns = 0;
        // 0 takes the usual strength of the type.
        float value = 0;
        // Came since the bearer's turn began, and so is not counted down yet.
        bool fresh = true;
    };
    using StatusEffects = std::list<std::shared_ptr<StatusEffect>>;

    struct Immunity {
        const MasterEffect* statusEffect = nullptr;
        std::string skillName;
    };

    // Keeps off a whole group of debuffs.
    struct ImmunityCategory {
        enum class Type { ALL, ICON, STUN, DAMAGE, UNIT };
        Type type = Type::ALL;
        std::string label;
        StatusType unit = StatusType::UNKNOWN;

        bool blocks(StatusType debuff) const;
    };

    struct DamageCut {
        const Skill* skill = nullptr;
        float rate = 0;
        bool unignorable = false;
    };

    struct ExtendDamage {
        int damage = 0;
        const Skill* skill = nullptr;
    };

    struct HealEnhance {
        float rate = 0;
        std::string skillName;
    };

    struct CounterAttack {
        FighterState* target = nullptr;
        std::string skillName;

        void reset() { *this = CounterAttack(); }
    };

    FighterState();
    virtual ~FighterState();
    FighterState(const FighterState&) = delete;
    FighterState& operator=(const FighterState&) = delete;

    // Once. Numbers, skills and rune sets come from the record, which outlives the fighter.
    void build(const parameter::user::BattleCharacter* record);

    // --- Who it is

    const parameter::master::Element* getElement() const { return _data->master->element; }
    const parameter::master::Style* getStyle() const { return _data->master->style; }
    bool isFriend(const FighterState* other) const { return _side == other->_side; }
    // Stays true without hit points until the turn ends.
    bool isAlive() const { return _alive; }
    bool canAction() const;

    // --- Numbers

    // Lasting and temporary ones together, rounded.
    Power getTotalPower() const;
    float getHpRate() const;
    void resetTemporaryPower();
    void updatePureHpMax() { _pureHpMax = _power.hpMax; }
    // To what is left of the pure maximum after the cut, a fraction.
    void cutHpMax(double cutRate);
    DamageCut& getDamageCut(const parameter::master::Element* element);
    float getUserValue(const std::string& key) const;
    void setUserValue(const std::string& key, float value) { _userValues[key] = value; }

    // --- Hit points

    void addHp(float delta);
    // What is left of the amount after shields. Without a source no number is shown and no sleeper wakes.
    int damage(int amount, HitType hitType, const FighterState* source, DamageAnimation animation, float labelScale);
    void reflectedDamage(int amount);
    // Raises the fallen too. False when a status effect forbids it, which `force` overrides.
    bool heal(int amount, bool force);
    void die();
    // Whole and ready again, for a player who continues.
    void reset();

    // --- Turn gauge

    void addGauge(float delta, bool animate);
    void clearGauge();
    void fillGauge();
    void progressGauge(float tick);

    // --- Skills

    Skill* getLeaderSkill() const;
    // The active ones that are ready.
    std::vector<Skill*> getActiveAttackSkillList() const;
    // The first of those, or null: what covers, counters and answers a taunt.
    Skill* getFirstAttackSkill() const;
    // Moves the cool-downs that have at least `minRemaining` to go; how many have changed.
    int addSkillTurns(int delta, int minRemaining, bool respectDisabledFlag);
    void progressSkillTurns();

    // --- Status effects. BUF and DEBUF stand for all of their kind in counting and deleting.

    // False when an immunity category refused it; `fixed` passes those. PROVOKE needs the performer.
    bool addStatusEffect(StatusEffect effect, FighterState* performer, bool fixed);
    // `count` of them at random, 0 for all; how many went.
    int deleteStatusEffect(StatusType type, int count, StatusEffects* removedOut = nullptr);
    void clearStatusEffects();
    StatusEffects::iterator eraseStatusEffect(StatusEffects::iterator position);
    void progressStatusEffect(MasterEffect::Timing timing);
    void clearStatusEffectFresh();
    StatusEffect* findStatusEffect(StatusType type) const;
    float getStatusEffectValue(StatusType type) const;
    int countStatusEffect(StatusType type) const;

    const Immunity* findImmunity(StatusType type) const;
    const ImmunityCategory* findImmunityCategory(StatusType type) const;
    bool hasImmunityCategory(ImmunityCategory::Type type) const;
    // An empty label is the usual one.
    void addImmunityCategory(ImmunityCategory::Type type, const std::string& label);
    void addImmunityCategoryUnit(StatusType type, const std::string& label);

    // Gives scripts the names of the status effects.
    static void setupLuaEnvironment(LuaEngine* lua);

    // --- What the rules show and play

    virtual void showTag(bool /*positive*/, const std::string& /*text*/, const Color3B& /*color*/) {}
    void showHitTypeLabel(HitType hitType);
    void showStatusEffectLabel(const MasterEffect* effect);
    virtual void showPassiveSkill(const std::string& /*text*/) {}
    // Plays an effect file once, as a child of the fighter.
    virtual void playOneShotEffect(const std::string& /*file*/) {}
    virtual void playVoice(const std::string& /*cue*/) {}
    // One of "battle_<first>" and the line after it.
    void playBattleVoice(int first);
    virtual void playBufVoice() {}
    virtual void playDamageVoice() {}
    virtual void hitstop(int /*frames*/) {}
    // The parameter with this index was written past the functions above.
    virtual void refreshGaugeWithParamType(int /*type*/) {}

    // --- State, which scripts and rules read and write

    const parameter::user::BattleCharacter* _data = nullptr;
    // These four are set when the fighter joins a fight. The id names it in scripts.
    scene::BattleRecords::EntryCharacter* _entry = nullptr;
    int _side = PLAYER_SIDE;
    int _id = 0;
    bool _isBoss = false;

    Power _power;
    // Differences, until the next hit or turn.
    Power _temporaryPower;
    EffectivePower _effectivePower;
    // What a full bar stands for.
    float _pureHpMax = 0;
    int _totalDamaged = 0;
    // Hits since the turn began, whoever's it is.
    int _damagedCount = 0;
    // In the order of their slots.
    std::vector<std::unique_ptr<Skill>> _skills;
    // Must be chosen at the next decision.
    Skill* _preferentialSkill = nullptr;
    StatusEffects _statusEffects;
    std::vector<Immunity> _immunities;
    std::vector<ExtendDamage> _extendDamages;
    std::vector<HealEnhance> _healEnhances;
    CounterAttack _counterAttack;
    FighterState* _provoker = nullptr;
    // After a hit has taken hit points.
    std::function<void(FighterState*)> _damagedCallback;

protected:
    // --- What happened, for the fighter on the stage to show

    virtual void onHpChanged() {}
    // The bar ends at this fraction of the pure maximum.
    virtual void onHpMaxCut(float /*remainingRate*/) {}
    virtual void onGaugeChanged(bool /*animate*/) {}
    // A shield or invincibility took the whole hit.
    virtual void onAbsorbed() {}
    virtual void onShieldBroken() {}
    // Number and flash of a hit with a source, before the hit points fall.
    virtual void onDamageShown(int /*amount*/, HitType /*hitType*/, float /*labelScale*/) {}
    // After they fell, unless the fighter is frozen. The animation is NONE for a hit without a source.
    virtual void onDamageMotion(HitType /*hitType*/, DamageAnimation /*animation*/) {}
    // Number and flash.
    virtual void onHealShown(int /*amount*/) {}
    virtual void onRevived() {}
    // Its status effects are gone already.
    virtual void onFallen() {}
    // An effect keeps its address from the first of these calls to the last.
    virtual void onStatusEffectStored(const StatusEffect& /*effect*/) {}
    virtual void onStatusEffectTurnsChanged(const StatusEffect& /*effect*/) {}
    virtual void onStatusEffectRemoved(const StatusEffect& /*effect*/) {}
    // The list may have changed: the model's looks follow it.
    virtual void updateIdleState() {}

    // Set by whoever plays the voice; cleared with the temporary power.
    bool _bufVoicePlayed = false;

private:
    static constexpr size_t ELEMENT_COUNT = 5;

    void buildPower();
    void buildSkills();
    void buildRuneSets();
    int absorbByShields(int amount);
    void loseHp(int amount);
    bool applyInstantEffect(const StatusEffect& effect);
    void storeOrRefresh(const StatusEffect& effect, FighterState* performer);
    void refreshShortestStack(const StatusEffect& effect);
    StatusEffects::iterator positionOf(const StatusEffect* effect);
    bool tickStatusEffect(const StatusEffect& effect);

    bool _alive = true;
    std::array<DamageCut, ELEMENT_COUNT> _damageCuts;
    std::vector<ImmunityCategory> _immunityCategories;
    std::map<std::string, float> _userValues;
};

using Skill = FighterState::Skill;
using HitType = FighterState::HitType;
using DamageAnimation = FighterState::DamageAnimation;

}  // namespace talvek::battle
