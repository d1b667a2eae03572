#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class SkillDiscount {
public:
    int32_t discountId = 0;
    std::string discountName;
    // LINK skillRarityType | enum `SkillRarityType` | "skillRarityType"
    // LINK element | pointer to const `Element` | "elementType"
    std::string description;

    void read(const VariantMap& row, const Data& data);
};

class SkillDiscountDetail {
public:
    // LINK discount | pointer to const `SkillDiscount` | "discountId"
    int32_t discountLevel = 0;
    float discountRate = 0;

    void read(const VariantMap& row, const Data& data);
};

class Skill {
public:
    int32_t skillId = 0;
    int32_t turnCount = 0;
    bool disabledDecrementRecastFlag = false;
    std::string name;
    std::string description;
    std::string scriptPath;
    // LINK element | pointer to const `Element` | "elementType"
    // LINK style | pointer to const `Style` | "styleTypes"
    // LINK skillFunctionType | enum `SkillFunctionType` | "skillFunctionType"
    // LINK skillRarityType | enum `SkillRarityType` | "skillRarityType"
    // LINK targetType | enum `Skill::Target` | "targetType"
    int32_t skillType = 0;

    void read(const VariantMap& row, const Data& data);
};

class SkillCondition {
public:
    int32_t skillId = 0;
    int32_t skillLevel = 0;
    int32_t strength = 0;
    int32_t agility = 0;
    int32_t dexterity = 0;
    int32_t spirit = 0;
    int32_t assessmentPoint = 0;

    void read(const VariantMap& row, const Data& data);
};

class SkillCorrection {
public:
    int32_t skillId = 0;
    int32_t skillLevel = 0;
    float effectValue = 0;
    std::string description;
    // LINK skillEffectType | enum `SkillCorrection::EffectType` | "skillEffectType"

    void read(const VariantMap& row, const Data& data);
};

class DefaultSkill {
public:
    int32_t characterId = 0;
    int32_t skillId = 0;
    int32_t slot = 0;
    int32_t skillLevel = 0;

    void read(const VariantMap& row, const Data& data);
};

class CharacterSkillDiscount {
public:
    int32_t characterId = 0;
    int32_t discountId = 0;
    float rate = 0;

    void read(const VariantMap& row, const Data& data);
};

class TrainerSkill {
public:
    int32_t trainerSkillId = 0;
    int32_t level = 0;
    // LINK trainerSkillType | enum `TrainerSkill::TrainerSkillType` | "trainerSkillType"
    int32_t trainerSkillKey = 0;
    float trainerSkillValue = 0;

    void read(const VariantMap& row, const Data& data);
};

// Skills: what they do, cost and depend on.
class SkillTables {
public:
protected:
    std::vector<SkillDiscount> _skillDiscounts;
    std::vector<SkillDiscountDetail> _skillDiscountDetails;
    std::vector<Skill> _skills;
    std::vector<SkillCondition> _skillConditions;
    std::vector<SkillCorrection> _skillCorrections;
    std::vector<DefaultSkill> _defaultSkills;
    std::vector<CharacterSkillDiscount> _characterSkillDiscounts;
    std::vector<TrainerSkill> _trainerSkills;
    UniqueIndex<int32_t, Skill> _skillIndex;
    GroupIndex<int32_t, SkillCondition> _skillConditionIndex;
};

}  // namespace talvek::parameter::master
