#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

// What it costs to reach a level.
class ProduceCharacterLevel {
public:
    int32_t level = 0;
    int32_t itemId = 0;
    int32_t itemCount = 0;
    int32_t coin = 0;

    void read(const VariantMap& row, const Data& data);
};

// What it costs to leave a rarity for the next.
class ProduceCharacterEvolution {
public:
    int32_t rarityType = 0;
    int32_t itemId = 0;
    int32_t itemCount = 0;
    int32_t coin = 0;

    void read(const VariantMap& row, const Data& data);
};

// A character that a run can be about.
class ProduceMainCharacter {
public:
    int32_t characterId = 0;
    int32_t growthId = 0;

    void read(const VariantMap& row, const Data& data);
};

// Levels, evolution and choice of produce characters.
class ProduceCharacterTables {
public:
    const ProduceCharacterLevel* findProduceCharacterLevelByLevel(int32_t level) const;
    const ProduceCharacterEvolution* findProduceCharacterEvolution(int32_t rarityType) const;
    const ProduceMainCharacter* findProduceMainCharacterByCharacterId(int32_t characterId) const;
    // The course's own characters in the crowd.
    std::vector<const Character*> generateMobCharactersByProduceId(int32_t produceId) const;

protected:
    std::vector<ProduceCharacterLevel> _produceCharacterLevels;
    std::vector<ProduceCharacterEvolution> _produceCharacterEvolutions;
    std::vector<ProduceMainCharacter> _produceMainCharacters;
};

}  // namespace talvek::parameter::master
