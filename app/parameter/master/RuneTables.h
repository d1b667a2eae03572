#pragma once

#include <memory>

#include "app/parameter/master/Records.h"
#include "app/parameter/master/StatusTables.h"

namespace talvek::parameter::user {
class Rune;
}

namespace talvek::parameter::master {

// What a rune's set is for.
enum class RuneType : int32_t {
    CRITICAL_DAMAGE = 1,
    HP,
    CRITICAL_RATE,
    SPEED,
    ATTACK,
    HP_DRAIN,
    EVASION,
    STUN,
    DEFENSE,
    ACCURACY,
    EXTRA_TURN
};

// The images of a rune type.
class RuneImagePath {
public:
    RuneType runeType{};
    std::string runeTypeImagePathS;
    std::string runeTypeImagePathL;
    std::string barImagePath;

    void read(const VariantMap& row, const Data& data);
};

// A kind of rune. What the player owns of it is a `user::Rune`.
class Rune {
public:
    // How a value raises a status.
    enum class CalcType : int32_t { NONE, FIXED, PERCENT };

    int32_t runeId = 0;
    RuneType runeType{};
    int32_t rarityType = 0;
    std::string name;
    int32_t salePrice = 0;
    const RuneImagePath* imagePath = nullptr;

    void read(const VariantMap& row, const Data& data);

    // Where lists show a type, from 1; 0 for types that they leave out.
    static int32_t getDisplayId(RuneType type);
    // "+12%" or "+300".
    static std::string getValueStr(int32_t value, CalcType calcType);
    // What a set of the type does; empty for a type without a set.
    static std::string getDescriptionText(RuneType type);
    // The icon of a slot, 1 to 6.
    static std::string getIconImagePath(int32_t positionNo);
};

// What so many runes of a type do together.
class RuneSetEffect {
public:
    RuneType runeType{};
    int32_t setCount = 0;
    // Whole percent, if it is a percentage.
    int32_t setEffectValue = 0;
    Rune::CalcType setEffectCalcType{};

    void read(const VariantMap& row, const Data& data);

    static std::string getTypeStr(RuneType type);
    // What a set of the type raises; `NONE` for sets that do something else.
    static BattleStatusType getBattleStatusType(RuneType type);
};

// What taking a rune off costs, by its rarity.
class RuneReleaseCost {
public:
    int32_t rarityType = 0;
    int32_t cost = 0;

    void read(const VariantMap& row, const Data& data);
};

// What a main option is worth at an enhancement level.
class RuneMainEnhanceOption {
public:
    int32_t rarityType = 0;
    int32_t plusCount = 0;
    Rune::CalcType mainEffectCalcType{};
    BattleStatusType mainBattleStatusType{};
    // A rate, if it is a percentage.
    float mainEffectValue = 0;

    void read(const VariantMap& row, const Data& data);
};

// What the step from an enhancement level to the next costs.
class RuneEnhanceCost {
public:
    int32_t rarityType = 0;
    int32_t plusCount = 0;
    int32_t cost = 0;

    void read(const VariantMap& row, const Data& data);
};

// A rune that an enemy wears. All fighters made from that enemy share it.
class EnemyRune {
public:
    // The enemy within its group.
    int32_t internalId = 0;
    std::shared_ptr<user::Rune> rune;

    void read(const VariantMap& row, const Data& data);
};

// Runes and their options, sets and costs.
class RuneTables {
public:
    const Rune* findRuneById(int32_t runeId) const;
    const RuneSetEffect* findRuneSetEffect(RuneType type) const;
    const RuneEnhanceCost* findRuneEnhanceCost(int32_t rarityType, int32_t plusCount) const;
    const RuneMainEnhanceOption* findRuneMainEnhanceOption(int32_t rarityType, int32_t plusCount, Rune::CalcType calcType,
                                                           BattleStatusType statusType) const;
    const RuneReleaseCost* findRuneReleaseCost(int32_t rarityType) const;
    const RuneImagePath* findRuneImagePath(RuneType type) const;

protected:
    std::vector<RuneSetEffect> _runeSetEffects;
    std::vector<RuneReleaseCost> _runeReleaseCosts;
    std::vector<RuneImagePath> _runeImagePaths;
    std::vector<RuneMainEnhanceOption> _runeMainEnhanceOptions;
    std::vector<RuneEnhanceCost> _runeEnhanceCosts;
    std::vector<Rune> _runes;
};

}  // namespace talvek::parameter::master
