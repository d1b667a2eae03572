#pragma once

#include "app/parameter/master/Records.h"
#include "engine/base/Color.h"

namespace talvek::parameter::master {

enum class StyleType : int32_t {};
// What training raises.
enum class EffectStatusType : int32_t { STRENGTH = 1, AGILITY, DEXTERITY, SPIRIT };
enum class BattleStatusType : int32_t {
    NONE,
    HP,
    ATTACK,
    DEFENSE,
    SPEED,
    CRITICAL_RATE,
    CRITICAL_DAMAGE,
    EFFECT_RESISTANCE,
    EFFECT_HIT_RATE
};

class Element {
public:
    enum class Type : int32_t { RED = 1, BLUE, GREEN, YELLOW, WHITE };
    enum Affinity : int32_t { WEAK, NEUTRAL, STRONG };

    Type elementType{};
    // The elements that this one is strong and weak against.
    Type advantage{};
    Type disadvantage{};
    std::string name;
    std::string imagePath;

    void read(const VariantMap& row, const Data& data);
    // How this element strikes the other: an `Affinity`.
    int32_t getAffinity(const Element& other) const;
};

class Style {
public:
    StyleType styleType{};
    std::string name;
    std::string imagePath;

    void read(const VariantMap& row, const Data& data);
};

class EffectStatus {
public:
    EffectStatusType type{};
    std::string name;
};

class BattleStatus {
public:
    BattleStatusType type{};
    std::string name;
    std::string description;

    static std::string getName(BattleStatusType type);
    std::string getTextSpriteFilePath() const;
    std::string getBigTextSpriteFilePath() const;
};

// What a fighter bears for some turns of a battle.
class StatusEffect {
public:
    // Debuffs start at DEBUF.
    enum class Type : int32_t {
        UNKNOWN,
        BUF,
        ATTACK_UP,
        DEFENSE_UP,
        SPEED_UP,
        GAUGE_UP,
        CRITICAL_DAMAGE_UP,
        CRITICAL_RATE_UP,
        CRITICAL_RESISTANCE_UP,
        SHIELD,
        INVINCIBLE,
        IMMUNITY,
        COUNTER,
        REFLECT,
        PATIENT,
        SACRIFICE,
        HEAL,
        REBORN,
        SKILL_CHARGE_DOWN,
        DEBUF,
        ATTACK_DOWN,
        DEFENSE_DOWN,
        SPEED_DOWN,
        GAUGE_DOWN,
        CRITICAL_RATE_DOWN,
        CRITICAL_DAMAGE_DOWN,
        CRITICAL_RESISTANCE_DOWN,
        MISS_UP,
        SKILL_CHARGE_UP,
        STUN,
        FREEZE,
        SLEEP,
        PROVOKE,
        DAMAGE,
        BURN,
        BOMB,
        INTERRUPT_BUF,
        INTERRUPT_HEAL,
        INTERRUPT_REBORN,
        SILENCE,
        FORGET,
        BRAND,
        NUM
    };
    // When the effect takes its turn: those of a lower number go first.
    enum class Timing : int32_t { NONE, TURN_START_FIRST, TURN_START, TURN_END_FIRST, TURN_END };

    Type type{};
    // The name in scripts.
    std::string name;
    // What battle shows over the fighter, in its colour.
    std::string label;
    Color3B color;
    std::string iconPath;
    Timing timing{};
    // A buff that INTERRUPT_BUF keeps off.
    bool interruptible = false;
};

// Elements, styles and the statuses of a battle.
class StatusTables {
public:
    const Element* findElementByType(Element::Type type) const;
    const std::vector<Style>& getStyles() const { return _styles; }
    const Style* findStyleByType(int32_t type) const;
    const EffectStatus* findEffectStatusByType(EffectStatusType type) const;
    const EffectStatus* findEffectStatusById(int32_t type) const {
        return findEffectStatusByType(static_cast<EffectStatusType>(type));
    }
    const BattleStatus* findBattleStatusByType(BattleStatusType type) const;
    const BattleStatus* findBattleStatusById(int32_t type) const {
        return findBattleStatusByType(static_cast<BattleStatusType>(type));
    }
    const StatusEffect* findStatusEffectByType(int32_t type) const;

protected:
    // The reference lists that no table brings.
    void fillStatuses();
    void setAffinities();

    std::vector<Element> _elements;
    std::vector<Style> _styles;
    std::vector<EffectStatus> _effectStatuses;
    std::vector<BattleStatus> _battleStatuses;
    std::vector<StatusEffect> _statusEffects;
};

}  // namespace talvek::parameter::master
