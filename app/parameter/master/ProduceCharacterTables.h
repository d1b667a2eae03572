#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class ProduceCharacterLevel {
public:
    int32_t level = 0;
    int32_t itemId = 0;
    int32_t itemCount = 0;
    int32_t coin = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceCharacterEvolution {
public:
    int32_t rarityType = 0;
    int32_t itemId = 0;
    int32_t itemCount = 0;
    int32_t coin = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceMainCharacter {
public:
    int32_t characterId = 0;
    int32_t growthId = 0;

    void read(const VariantMap& row, const Data& data);
};

// Levels, evolution and choice of produce characters.
class ProduceCharacterTables {
public:
protected:
    std::vector<ProduceCharacterLevel> _produceCharacterLevels;
    std::vector<ProduceCharacterEvolution> _produceCharacterEvolutions;
    std::vector<ProduceMainCharacter> _produceMainCharacters;
};

}  // namespace talvek::parameter::master
