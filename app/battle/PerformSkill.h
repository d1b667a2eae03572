#pragma once

#include "app/battle/FighterState.h"

namespace talvek::battle {

class Fight;

// One term of a hit's base damage: a number of one of the two fighters times a rate. A negative rate is a flat amount.
struct DamageCorrect {
    enum class Type : int32_t { ATTACK, DEFENSE, SPEED, HP_MAX, TARGET_SPEED, TARGET_HP_MAX, FIX_DAMAGE, NUM };
    Type type = Type::ATTACK;
    float rate = 0;

    float getBaseDamage(const FighterState& attacker, const FighterState& target, const Power& attackerPower,
                        const Power& targetPower) const;
};

// One run of a skill's script: who does it to whom, what the script has asked for so far, and what came of it.
struct PerformSkill {
    using Shared = std::shared_ptr<PerformSkill>;
    // The types of a skill's corrections, as fights take them. The tables' own names have the last two the other way round; the
    // server's rows are made for these.
    enum class CorrectionType : int32_t { DAMAGE = 1, HEAL, DEBUFF_RATE, SHIELD, RECAST };

    struct Result {
        int numCritical = 0;
        int totalDamage = 0;
        int elementType = 0;
        // Of the last hit.
        int damage = 0;
        HitType hitType = HitType::NORMAL;
        Fighters defeated;
        std::map<std::string, float> values;
    };

    Fight* fight = nullptr;
    Skill* data = nullptr;
    // All that the skill's target type covers.
    Fighters targets;
    FighterState* selectedCharacter = nullptr;
    // What a passive skill, a counter attack or a covering ally reacts to: the turn's performance, which `createPerformSkill`
    // sets. The turn's own skill and the reserved ones have none: `choose` and `performReservedSkill` clear it.
    Shared parent;

    // A rehearsal only notes what the script will do; the one at loading also fetches its effect files.
    bool rehearsal = false;
    bool preload = false;
    // By side, the fighters that the script touches.
    std::array<Fighters, SIDE_COUNT> involvedTargets;
    bool cameraRequested = false;
    bool showOnlyTargets = false;
    bool keepAngle = false;
    float offsetAngleY = 0;

    // For the next hit.
    DamageAnimation damageAnimation = DamageAnimation::DEFAULT;
    bool forceHit = false;
    bool forceHardHit = false;
    bool forceCritical = false;
    std::vector<DamageCorrect> damageCorrects;

    bool ignoreDamageCut = false;
    bool skipCharge = false;
    bool covering = false;
    Result result;

    // The script's coroutine while it has not ended, and the seconds that it has taken.
    RefPtr<LuaEngine> coroutine;
    float elapsed = 0;

    PerformSkill();
    ~PerformSkill();
    FighterState* performer() const { return data->owner; }
    // The performance that attack results are read from.
    PerformSkill& parentOrSelf() { return parent ? *parent : *this; }
    void addEffectType(Skill::EffectType type) { data->effectTypes.set(type); }
    bool testEffectType(Skill::EffectType type) const { return data->effectTypes.test(type); }
    void addInvolvedTarget(FighterState* fighter);
    void applyChargeTurns();
    // Calls the function with each of the skill's corrections of that kind, up to its level.
    void correct(CorrectionType type, const std::function<void(float)>& function) const;
    static std::vector<const parameter::master::SkillCorrection*> findCorrections(int skillId, int level, CorrectionType type);
};

}  // namespace talvek::battle
