#include "app/parameter/master/CharacterBonusTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void CharacterBonus::read(const VariantMap& row, const Data&) {
    characterBonusId = rowInt(row, "characterBonusId");
    name = rowText(row, "name");
    description = rowText(row, "description");
    characterBonusLogicType = rowInt(row, "characterBonusLogicType");
    effectType = rowInt(row, "effectType");
    effectValue = rowFloat(row, "effectValue");
    specialDisplayType = rowInt(row, "specialDisplayType");
}

void CharacterBonusCondition::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    characterBonusId = rowInt(row, "characterBonusId");
    displayId = rowInt(row, "displayId");
}

void MainCharacterBonusCondition::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    characterBonusId = rowInt(row, "characterBonusId");
    displayId = rowInt(row, "displayId");
}

}  // namespace talvek::parameter::master
