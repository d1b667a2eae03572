#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class CharacterBonus {
public:
    int32_t characterBonusId = 0;
    std::string name;
    std::string description;
    int32_t characterBonusLogicType = 0;
    int32_t effectType = 0;
    float effectValue = 0;
    int32_t specialDisplayType = 0;

    void read(const VariantMap& row, const Data& data);
};

class CharacterBonusCondition {
public:
    int32_t characterId = 0;
    int32_t characterBonusId = 0;
    int32_t displayId = 0;
    // LINK characterBonus | pointer to const `CharacterBonus` | (from "characterBonusId")
    // LINK level | int16 | "level"

    void read(const VariantMap& row, const Data& data);
};

class MainCharacterBonusCondition {
public:
    int32_t characterId = 0;
    int32_t characterBonusId = 0;
    int32_t displayId = 0;
    // LINK characterBonus | pointer to const `CharacterBonus` | (from "characterBonusId")
    // LINK awakenCount | int16 | "awakenCount"

    void read(const VariantMap& row, const Data& data);
};

// What characters add to each other in a produce run.
class CharacterBonusTables {
public:
protected:
    std::vector<CharacterBonus> _characterBonuses;
    std::vector<CharacterBonusCondition> _characterBonusConditions;
    std::vector<MainCharacterBonusCondition> _mainCharacterBonusConditions;
    UniqueIndex<int32_t, CharacterBonus> _characterBonusIndex;
    GroupIndex<int32_t, CharacterBonusCondition> _characterBonusConditionIndex;
};

}  // namespace talvek::parameter::master
