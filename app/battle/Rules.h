#pragma once

#include "app/battle/PerformSkill.h"

// The arithmetic of a battle. It is done in single precision, and the order of its steps and draws is fixed: other
// programs reckon along.
namespace talvek::battle {

// --- Hits

// The share of a hit that the target's defence lets through.
float calculateDefense(const FighterState& attacker, const FighterState& target);
HitType testHitType(const FighterState& attacker, const FighterState& target, const PerformSkill& performance);
// Rounded up. `bonus` comes from the skill's level; a `turnDamageRate` of 0 is none.
float calculateDamage(const FighterState& attacker, FighterState& target, const std::vector<DamageCorrect>& terms, float bonus,
                      HitType hitType, const parameter::master::Element* element, bool ignoreDamageCut, double turnDamageRate);
// The rate of the target's cut against the element, announced if there is one.
float useDamageCut(FighterState& target, const parameter::master::Element* element);

// --- Status effects

// What a debuff, or the removal of a buff, has to pass. Each includes those after it.
enum class HitTestPolicy { TEST_HIT, TEST_RESIST, TEST_IMMUNITY, NO_TEST };

// Whether the target resists.
bool tryResist(const FighterState& performer, const FighterState& target);
// Whether the target is immune; it shows why.
bool tryImmunity(FighterState& target, StatusType type);
// Whether the effect has landed. Items and runes have no performance.
bool tryStatusEffect(FighterState& performer, FighterState& target, const PerformSkill* performance, StatusType type, int turns,
                     float value, HitTestPolicy policy);
// How many were removed.
int tryDeleteStatusEffect(FighterState& performer, FighterState& target, const PerformSkill* performance, StatusType type,
                          int count, HitTestPolicy policy, FighterState::StatusEffects* removedOut = nullptr);

// --- Leaders

// Raises the member's power, if the skill is meant for such a member in such a battle.
void applyLeaderSkill(const parameter::master::Skill::LeaderSkill& skill, BattleType battleType, FighterState& member);

}  // namespace talvek::battle
