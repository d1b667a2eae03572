#include "app/parameter/master/SkillTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void SkillDiscount::read(const VariantMap& row, const Data&) {
    discountId = rowInt(row, "discountId");
    discountName = rowText(row, "discountName");
    description = rowText(row, "description");
}

void SkillDiscountDetail::read(const VariantMap& row, const Data&) {
    discountLevel = rowInt(row, "discountLevel");
    discountRate = rowFloat(row, "discountRate");
}

void Skill::read(const VariantMap& row, const Data&) {
    skillId = rowInt(row, "skillId");
    turnCount = rowInt(row, "turnCount");
    disabledDecrementRecastFlag = rowBool(row, "disabledDecrementRecastFlag");
    name = rowText(row, "name");
    description = rowText(row, "description");
    scriptPath = rowText(row, "scriptPath");
    skillType = rowInt(row, "skillType");
}

void SkillCondition::read(const VariantMap& row, const Data&) {
    skillId = rowInt(row, "skillId");
    skillLevel = rowInt(row, "skillLevel");
    strength = rowInt(row, "strength");
    agility = rowInt(row, "agility");
    dexterity = rowInt(row, "dexterity");
    spirit = rowInt(row, "spirit");
    assessmentPoint = rowInt(row, "assessmentPoint");
}

void SkillCorrection::read(const VariantMap& row, const Data&) {
    skillId = rowInt(row, "skillId");
    skillLevel = rowInt(row, "skillLevel");
    effectValue = rowFloat(row, "effectValue");
    description = rowText(row, "description");
}

void DefaultSkill::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    skillId = rowInt(row, "skillId");
    slot = rowInt(row, "slot");
    skillLevel = rowInt(row, "skillLevel");
}

void CharacterSkillDiscount::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    discountId = rowInt(row, "discountId");
    rate = rowFloat(row, "rate");
}

void TrainerSkill::read(const VariantMap& row, const Data&) {
    trainerSkillId = rowInt(row, "trainerSkillId");
    level = rowInt(row, "level");
    trainerSkillKey = rowInt(row, "trainerSkillKey");
    trainerSkillValue = rowFloat(row, "trainerSkillValue");
}

}  // namespace talvek::parameter::master
