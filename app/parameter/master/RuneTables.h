#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class RuneSetEffect {
public:
    // LINK runeType | enum `RuneType` (int32) | "runeType"
    int32_t setCount = 0;
    int32_t setEffectValue = 0;
    // LINK setEffectCalcType | enum `Rune::CalcType` (int32) | "setEffectCalcType"

    void read(const VariantMap& row, const Data& data);
};

class RuneReleaseCost {
public:
    int32_t rarityType = 0;
    int32_t cost = 0;

    void read(const VariantMap& row, const Data& data);
};

class RuneImagePath {
public:
    // LINK runeType | enum `RuneType` (int32) | "runeType"
    std::string runeTypeImagePathS;
    std::string runeTypeImagePathL;
    std::string barImagePath;

    void read(const VariantMap& row, const Data& data);
};

class RuneMainEnhanceOption {
public:
    int32_t rarityType = 0;
    int32_t plusCount = 0;
    // LINK mainEffectCalcType | enum `Rune::CalcType` (int32) | "mainEffectCalcType"
    // LINK mainBattleStatusType | enum `BattleStatusType` (int32) | "mainBattleStatusType"
    float mainEffectValue = 0;

    void read(const VariantMap& row, const Data& data);
};

class RuneEnhanceCost {
public:
    int32_t rarityType = 0;
    int32_t plusCount = 0;
    int32_t cost = 0;

    void read(const VariantMap& row, const Data& data);
};

class Rune {
public:
    int32_t runeId = 0;
    // LINK runeType | enum `RuneType` (int32) | "runeType"
    int32_t rarityType = 0;
    std::string name;
    int32_t salePrice = 0;
    // LINK imagePath | pointer to a `RuneImagePath` (const) | (link)

    void read(const VariantMap& row, const Data& data);
};

// Runes and their options, sets and costs.
class RuneTables {
public:
protected:
    std::vector<RuneSetEffect> _runeSetEffects;
    std::vector<RuneReleaseCost> _runeReleaseCosts;
    std::vector<RuneImagePath> _runeImagePaths;
    std::vector<RuneMainEnhanceOption> _runeMainEnhanceOptions;
    std::vector<RuneEnhanceCost> _runeEnhanceCosts;
    std::vector<Rune> _runes;
};

}  // namespace talvek::parameter::master
