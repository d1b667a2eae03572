/*
 * Reaches a fighter's numbers by place as well as by name, and adds, rounds and caps them. Indexed
 * access and the sum both go through one table of member pointers, so a field left out of it could
 * be neither looked up nor added.
 */
#include "app/battle/Power.h"

#include <algorithm>
#include <cmath>

namespace talvek::battle {

namespace {

// The order must match `Power::Index`. The entries are all floats, so two swapped ones would still
// compile, and a script would get the wrong number.
constexpr float Power::*BY_INDEX[Power::NUM] = {&Power::hpMax,
                                                &Power::gaugeMax,
                                                &Power::attack,
                                                &Power::defense,
                                                &Power::speed,
                                                &Power::criticalHitRate,
                                                &Power::criticalHitDamage,
                                                &Power::criticalResistance,
                                                &Power::effectHitRate,
                                                &Power::effectResistance,
                                                &Power::missRate,
                                                &Power::spare,
                                                &Power::damageUpRate,
                                                &Power::defenseIgnoreRate,
                                                &Power::healEnhanceRate,
                                                &Power::hp,
                                                &Power::gauge};
constexpr float CERTAIN = 100;

}  // namespace

float& Power::operator[](int index) { return this->*BY_INDEX[index]; }

float Power::operator[](int index) const { return this->*BY_INDEX[index]; }

Power& Power::operator+=(const Power& other) {
    for (const auto member : BY_INDEX) this->*member += other.*member;
    return *this;
}

// Fractions stay as they are: a damageUpRate of 0.2 rounded up would be 1, and a hit would double
// instead of growing by a fifth.
void Power::ceil() {
    for (float* const value :
         {&hp, &hpMax, &attack, &defense, &speed, &criticalHitRate, &criticalHitDamage, &effectHitRate, &effectResistance})
        *value = std::ceil(*value);
}

// Holds the upper end alone: 130 becomes 100, while -5 stays -5.
void Power::clamp() {
    for (float* const chance : {&criticalHitRate, &effectHitRate, &effectResistance}) *chance = std::min(*chance, CERTAIN);
}

}  // namespace talvek::battle
