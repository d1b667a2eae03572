#pragma once

namespace talvek::battle {

// A fighter's numbers. Scripts name them by their place in this order.
struct Power {
    enum Index : int {
        HP_MAX,
        GAUGE_MAX,
        ATTACK,
        DEFENSE,
        SPEED,
        CRITICAL_HIT_RATE,
        CRITICAL_HIT_DAMAGE,
        CRITICAL_RESISTANCE,
        EFFECT_HIT_RATE,
        EFFECT_RESISTANCE,
        MISS_RATE,
        SPARE,
        DAMAGE_UP_RATE,
        DEFENSE_IGNORE_RATE,
        HEAL_ENHANCE_RATE,
        HP,
        GAUGE,
        NUM,
        // Worked out when a script asks.
        HP_RATE = NUM,
        BUF_COUNT,
        DEBUF_COUNT
    };

    float hpMax = 0;
    float gaugeMax = 0;
    float attack = 0;
    float defense = 0;
    float speed = 0;
    // Percent.
    float criticalHitRate = 0;
    float criticalHitDamage = 0;
    float criticalResistance = 0;
    float effectHitRate = 0;
    float effectResistance = 0;
    float missRate = 0;
    float spare = 0;
    // Fractions.
    float damageUpRate = 0;
    float defenseIgnoreRate = 0;
    float healEnhanceRate = 0;
    float hp = 0;
    float gauge = 0;

    // Below `NUM`.
    float& operator[](int index);
    float operator[](int index) const;
    Power& operator+=(const Power& other);

    void reset() { *this = Power(); }
    // Rounds up what players read as whole numbers.
    void ceil();
    // Keeps chances at 100 or below.
    void clamp();
};

// What sets of runes give, in percent.
struct EffectivePower {
    float stunRate = 0;
    float drainRate = 0;
    float extraTurnRate = 0;
    // Shrinks with each extra turn in a row.
    float extraTurnChance = 0;
    bool extraTurnTaken = false;

    void reset() { *this = EffectivePower(); }
};

}  // namespace talvek::battle
