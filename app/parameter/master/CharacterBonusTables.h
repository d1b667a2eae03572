#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

// Something that a character adds to a produce run.
class CharacterBonus {
public:
    int32_t characterBonusId = 0;
    std::string name;
    std::string description;
    // The kind of effect.
    int32_t characterBonusLogicType = 0;
    // What the effect applies to.
    int32_t effectType = 0;
    float effectValue = 0;
    int32_t specialDisplayType = 0;

    void read(const VariantMap& row, const Data& data);
    // "12.5%", or without the sign for kinds that are no rate.
    std::string getEffectValueText() const;
};

// The level at which a character gains a bonus.
class CharacterBonusCondition {
public:
    int32_t characterId = 0;
    int32_t characterBonusId = 0;
    int32_t displayId = 0;
    const CharacterBonus* characterBonus = nullptr;
    int16_t level = 0;

    void read(const VariantMap& row, const Data& data);
};

// The awakening at which the main character of a run gains a bonus.
class MainCharacterBonusCondition {
public:
    int32_t characterId = 0;
    int32_t characterBonusId = 0;
    int32_t displayId = 0;
    const CharacterBonus* characterBonus = nullptr;
    int16_t awakenCount = 0;

    void read(const VariantMap& row, const Data& data);
};

// What characters add to a produce run.
class CharacterBonusTables {
public:
    const CharacterBonus* findCharacterBonusById(int32_t characterBonusId) const {
        return _characterBonusIndex.find(characterBonusId);
    }
    // The last row of the table first.
    std::vector<const CharacterBonusCondition*> findCharacterBonusPtrListByCharacterId(int32_t characterId) const {
        return _characterBonusConditionIndex.find(characterId);
    }
    // Despite its name it takes a character's id.
    std::vector<const MainCharacterBonusCondition*> findMainCharacterBonusPtrListByCharacterGroupId(int32_t characterId) const;

protected:
    std::vector<CharacterBonus> _characterBonuses;
    std::vector<CharacterBonusCondition> _characterBonusConditions;
    std::vector<MainCharacterBonusCondition> _mainCharacterBonusConditions;
    UniqueIndex<int32_t, CharacterBonus> _characterBonusIndex;
    GroupIndex<int32_t, CharacterBonusCondition> _characterBonusConditionIndex;
};

}  // namespace talvek::parameter::master
