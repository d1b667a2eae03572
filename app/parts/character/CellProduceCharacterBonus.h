#pragma once

#include <vector>

#include "app/parameter/master/CharacterBonusTables.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

class ProduceCharacterBonusLabelSet;

// A step of a character's growth with all bonuses that it brings. Add the bonuses, then call `alignment`.
class CellProduceCharacterBonus : public BuilderPart {
public:
    using CharacterBonusCondition = parameter::master::CharacterBonusCondition;
    using MainCharacterBonusCondition = parameter::master::MainCharacterBonusCondition;

    static CellProduceCharacterBonus* create() { return make<CellProduceCharacterBonus>(); }
    bool init() override;

    // The first bonus names the step: a level, or a number of awakenings.
    void setCharacterBonusCondition(const CharacterBonusCondition* condition);
    void setMainCharacterBonusCondition(const MainCharacterBonusCondition* condition);
    void addCharacterBonusCondition(const CharacterBonusCondition* condition) { add(condition); }
    void addMainCharacterBonusCondition(const MainCharacterBonusCondition* condition) { add(condition); }
    int getStep() const { return _step; }
    void alignment();
    // Whether the character has come to the step, or its rarity keeps it from there.
    void setActive(bool active, bool locked);

private:
    template <class Condition>
    void add(const Condition* condition);

    int _step = 0;
    std::vector<ProduceCharacterBonusLabelSet*> _labelSets;
};

}  // namespace talvek::parts
