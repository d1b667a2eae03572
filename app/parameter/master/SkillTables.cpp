/*
 * Reads skills with their conditions, corrections, discounts and trainer levels, and answers
 * lookups over them. Skills and discounts turn element numbers into pointers while they are read,
 * and discount details do the same with their discount, so elements and styles have to be there
 * first and discounts before details. Discounts are later matched to skills by comparing those
 * element pointers. Other links, such as the skill of a default skill, stay plain ids that the
 * caller looks up. Some lookups want one exact level, others gather the levels up to a given one.
 */
#include "app/parameter/master/SkillTables.h"

#include <iterator>
#include <limits>

#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "lib/StringUtil.h"

namespace talvek::parameter::master {

namespace {
// By type. No screen shows them: in a fight 4 raises shields and 5 shortens the cool-down (app/battle/PerformSkill.h).
constexpr struct {
    // The position in the table is the number of the EffectType, so rows can't be reordered, and a
    // new type goes at the place of its number.
    const char* name;
    const char* unit;
} EFFECT_TYPES[] = {
    {"", ""}, {"데미지량", "%"}, {"회복량", "%"}, {"약화효과 발동률", "%"}, {"스킬 재사용 대기시간", "ﾀｰﾝ"}, {"보호막", "%"},
};

const auto& effectType(SkillCorrection::EffectType type) {
    // The unsigned cast lets one comparison catch both ends: -1 becomes 4294967295 and, like 6,
    // falls back to row 0 with its empty texts.
    const auto index = static_cast<uint32_t>(type);
    return EFFECT_TYPES[index < std::size(EFFECT_TYPES) ? index : 0];
}
}  // namespace

void SkillDiscount::read(const VariantMap& row, const Data& data) {
    discountId = rowInt(row, "discountId");
    discountName = rowText(row, "discountName");
    skillRarityType = rowEnum<SkillRarityType>(row, "skillRarityType");
    // Has to come from the same element table as Skill::element, because findSkillDiscount
    // compares addresses and not element types.
    element = data.findElementByType(rowEnum<Element::Type>(row, "elementType"));
    description = rowText(row, "description");
}

void SkillDiscountDetail::read(const VariantMap& row, const Data& data) {
    // May be null when no discount has this id. The detail is kept all the same, and the lookups
    // pass over it.
    discount = data.findSkillDiscount(rowInt(row, "discountId"));
    discountLevel = rowInt(row, "discountLevel");
    discountRate = rowFloat(row, "discountRate");
}

void Skill::read(const VariantMap& row, const Data& data) {
    skillId = rowInt(row, "skillId");
    turnCount = rowInt(row, "turnCount");
    disabledDecrementRecastFlag = rowBool(row, "disabledDecrementRecastFlag");
    name = rowText(row, "name");
    description = rowText(row, "description");
    // Stored as plain text whatever the skill type; asLeaderSkill splits it into numbers on each
    // call.
    scriptPath = rowText(row, "scriptPath");
    element = data.findElementByType(rowEnum<Element::Type>(row, "elementType"));
    style = data.findStyleByType(rowInt(row, "styleTypes"));
    skillFunctionType = rowEnum<SkillFunctionType>(row, "skillFunctionType");
    skillRarityType = rowEnum<SkillRarityType>(row, "skillRarityType");
    targetType = rowEnum<Target>(row, "targetType");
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
    skillEffectType = rowEnum<EffectType>(row, "skillEffectType");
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
    // Kept as an id, so this row can be read before or after the discounts; findSkillDiscount
    // turns it into a row.
    discountId = rowInt(row, "discountId");
    rate = rowFloat(row, "rate");
}

void TrainerSkill::read(const VariantMap& row, const Data&) {
    trainerSkillId = rowInt(row, "trainerSkillId");
    level = rowInt(row, "level");
    trainerSkillType = rowEnum<TrainerSkillType>(row, "trainerSkillType");
    trainerSkillKey = rowInt(row, "trainerSkillKey");
    trainerSkillValue = rowFloat(row, "trainerSkillValue");
}

// Relies on the order of the enum: the range runs from EVERYONE, 6, to RANDOM_ENEMIES, 10. Random
// targets therefore count as well, and a new single target must not be placed in between.
bool Skill::isTargetAll() const { return Target::EVERYONE <= targetType && targetType <= Target::RANDOM_ENEMIES; }

bool Skill::isTargetFriend() const {
    // Of the numbers 1 to 9 only ENEMY, 5, and ALL_ENEMIES, 8, are taken out. EVERYONE stays in,
    // so a skill on everyone counts as one for friends too, while RANDOM_ENEMIES, 10, lies outside
    // the range.
    return Target::SELF <= targetType && targetType <= Target::RANDOM_FRIENDS && targetType != Target::ENEMY &&
           targetType != Target::ALL_ENEMIES;
}

// Makes sense only for a skill whose skillType is TYPE_LEADER, which the caller has to check,
// since any other script path would be split just the same.
Skill::LeaderSkill Skill::asLeaderSkill() const {
    std::vector<int> numbers = StringUtil::splitToInt(scriptPath, ',');
    // Makes the three accesses below valid whatever the length: missing numbers become 0 and
    // further ones are dropped. "5,2,10" gives the target RED, the status with number 2 and 10
    // percent, while "5" alone gives RED with status 0 and value 0.
    numbers.resize(3);
    return {LeaderSkill::Target(numbers[0]), BattleStatusType(numbers[1]), numbers[2]};
}

std::string Skill::skillFunctionTypeImagePath(SkillFunctionType type) {
    switch (type) {
        case SkillFunctionType::KAILOS: return "2d/common/icon/icon_skill_target_kailos.png";
        case SkillFunctionType::PVP: return "2d/common/icon/icon_skill_target_pvp.png";
    }
    // Reached by numbers without a case, such as the 0 of a skill for any content.
    return "";
}

std::string SkillCorrection::getEffectTypeName(EffectType type) { return effectType(type).name; }

std::string SkillCorrection::getEffectTypeDescription(EffectType type, float value) {
    // The cast drops the fraction, so 12.9 is shown as 12. The value is printed as it comes, so a
    // percentage has to be passed as 12 and not as 0.12.
    return format("%s %d%s", effectType(type).name, int(value), effectType(type).unit);
}

int32_t SkillTables::findSkillAssessmentPoint(int32_t skillId, int32_t level) const {
    // Goes through the index, so a condition counts only once it has been indexed. The index lists
    // the last row first, so if a level appears twice, the later row of the table wins.
    for (const SkillCondition* condition : _skillConditionIndex.find(skillId))
        if (condition->skillLevel == level) return condition->assessmentPoint;
    // The caller can't tell this from a condition that is worth 0 points.
    return 0;
}

std::vector<const SkillCorrection*> SkillTables::findSkillCorrections(int32_t skillId) const {
    // Returns corrections of every level, including those that the skill has yet to reach.
    return findAll(_skillCorrections, [=](const SkillCorrection& correction) { return correction.skillId == skillId; });
}

std::vector<const SkillCorrection*> SkillTables::findSkillCorrections(int32_t skillId, int32_t level,
                                                                      SkillCorrection::EffectType type) const {
    return findAll(_skillCorrections, [=](const SkillCorrection& correction) {
        // Corrections add up by level: with rows at levels 2, 5 and 8, a skill of level 6 gets
        // those of 2 and 5. They are returned one by one, and combining them is left to the
        // caller.
        return correction.skillId == skillId && correction.skillLevel <= level && correction.skillEffectType == type;
    });
}

std::vector<const DefaultSkill*> SkillTables::findDefaultSkillList(int32_t characterId) const {
    // Not sorted by slot here, so a caller that fills slots should go by the slot field and not by
    // the position in the list.
    return findAll(_defaultSkills, [=](const DefaultSkill& skill) { return skill.characterId == characterId; });
}

const SkillDiscount* SkillTables::findSkillDiscount(int32_t discountId) const {
    return findFirst(_skillDiscounts, [=](const SkillDiscount& discount) { return discount.discountId == discountId; });
}

const SkillDiscount* SkillTables::findSkillDiscount(SkillRarityType rarity, const Element* element) const {
    return findFirst(_skillDiscounts, [=](const SkillDiscount& discount) {
        return discount.skillRarityType == rarity && discount.element == element;
    });
}

const SkillDiscount* SkillTables::findSkillDiscountBySkill(const Skill* skill) const {
    // The skill must not be null, but its element may be; it then matches a discount that has no
    // element either.
    return findSkillDiscount(skill->skillRarityType, skill->element);
}

const SkillDiscountDetail* SkillTables::findSkillDiscountDetail(int32_t discountId, int32_t level) const {
    return findFirst(_skillDiscountDetails, [=](const SkillDiscountDetail& detail) {
        // The null check has to come first, since a detail may have no discount. The level must
        // match exactly, so a level without a row gives null and not the one below.
        return detail.discount && detail.discount->discountId == discountId && detail.discountLevel == level;
    });
}

std::vector<const SkillDiscountDetail*> SkillTables::findSkillDiscountDetailPtrList(int32_t discountId) const {
    // The highest int32_t lets every level through the <= of the other overload, so both share one
    // filter.
    return findSkillDiscountDetailPtrList(discountId, std::numeric_limits<int32_t>::max());
}

std::vector<const SkillDiscountDetail*> SkillTables::findSkillDiscountDetailPtrList(int32_t discountId, int32_t level) const {
    return findAll(_skillDiscountDetails, [=](const SkillDiscountDetail& detail) {
        return detail.discount && detail.discount->discountId == discountId && detail.discountLevel <= level;
    });
}

std::vector<const CharacterSkillDiscount*> SkillTables::findCharacterSkillDiscountListByCharacterId(int32_t characterId) const {
    return findAll(_characterSkillDiscounts,
                   [=](const CharacterSkillDiscount& discount) { return discount.characterId == characterId; });
}

const TrainerSkill* SkillTables::findTrainerSkill(int32_t trainerSkillId) const {
    // The id names a single level; type and key name the skill with all its levels.
    return findFirst(_trainerSkills, [=](const TrainerSkill& skill) { return skill.trainerSkillId == trainerSkillId; });
}

std::vector<const TrainerSkill*> SkillTables::findTrainerSkills(TrainerSkill::TrainerSkillType type, int32_t key) const {
    return findAll(_trainerSkills,
                   [=](const TrainerSkill& skill) { return skill.trainerSkillType == type && skill.trainerSkillKey == key; });
}

int32_t SkillTables::getTrainerSkillMaxLevel(TrainerSkill::TrainerSkillType type, int32_t key) const {
    // Starting at 0 gives the answer for a skill without rows, so real levels are expected to
    // begin at 1.
    int32_t highest = 0;
    for (const TrainerSkill* skill : findTrainerSkills(type, key)) highest = std::max(highest, skill->level);
    return highest;
}

// Among the levels of the same skill: skills differ in how many they have.
bool SkillTables::isMaxLevelTrainerSkill(const TrainerSkill* skill) const {
    // With levels 1 to 3 in the table, level 2 gives 2 >= 3 and is false, level 3 is true. If no
    // row shares the type and key, the highest is 0 and a skill of level 0 or more counts as
    // complete.
    return skill->level >= getTrainerSkillMaxLevel(skill->trainerSkillType, skill->trainerSkillKey);
}

}  // namespace talvek::parameter::master
