#pragma once

#include "app/parameter/master/Records.h"
#include "app/parameter/master/StatusTables.h"

namespace talvek::parameter::master {

enum class SkillRarityType : int32_t { NORMAL = 1, SPECIAL, SECRET, ULTIMATE };
// The content that a skill is meant for; most are meant for none.
enum class SkillFunctionType : int32_t { KAILOS = 3, PVP = 4 };

// Lowers what skills of one rarity and element cost in a produce run.
class SkillDiscount {
public:
    int32_t discountId = 0;
    std::string discountName;
    SkillRarityType skillRarityType{};
    const Element* element = nullptr;
    std::string description;

    void read(const VariantMap& row, const Data& data);
};

// A level of a discount.
class SkillDiscountDetail {
public:
    const SkillDiscount* discount = nullptr;
    int32_t discountLevel = 0;
    float discountRate = 0;

    void read(const VariantMap& row, const Data& data);
};

class Skill {
public:
    enum class Target : int32_t {
        SELF = 1,
        FRIEND,
        LIVING_FRIEND,
        DEAD_FRIEND,
        ENEMY,
        EVERYONE,
        ALL_FRIENDS,
        ALL_ENEMIES,
        RANDOM_FRIENDS,
        RANDOM_ENEMIES
    };
    static constexpr int32_t TYPE_LEADER = 1;
    // When a passive skill acts: its script has a function of that name.
    enum class PassiveChance : int32_t {
        NONE,
        STARTUP,
        GAUGE,
        PRE_TURN,
        TURN,
        PRE_ATTACK,
        POST_ATTACK,
        PRE_DEFENSE,
        PRE_DEFENSE_FRIEND,
        POST_DEFENSE,
        HEAL,
        TURN_END,
        TURN_END_DEAD,
        DIE
    };

    // Raises a status of the leader's party.
    struct LeaderSkill {
        // Fighters of an element or a style, or everyone in one kind of battle. Any other value is everyone, always.
        enum class Target : int32_t {
            ALL = 1,
            EXTRA_QUEST,
            PVP,
            BATTLE_TYPE_4,
            RED,
            BLUE,
            GREEN,
            YELLOW,
            STYLE_1,
            STYLE_2,
            STYLE_3,
            CHALLENGE_QUEST
        };
        Target target{};
        BattleStatusType battleStatusType{};
        // Percent.
        int32_t value = 0;
    };

    int32_t skillId = 0;
    int32_t turnCount = 0;
    bool disabledDecrementRecastFlag = false;
    std::string name;
    std::string description;
    // For a leader skill its numbers instead: see `asLeaderSkill`.
    std::string scriptPath;
    const Element* element = nullptr;
    const Style* style = nullptr;
    SkillFunctionType skillFunctionType{};
    SkillRarityType skillRarityType{};
    Target targetType{};
    int32_t skillType = 0;

    void read(const VariantMap& row, const Data& data);
    bool isTargetAll() const;
    bool isTargetFriend() const;
    // Numbers that are missing are 0.
    LeaderSkill asLeaderSkill() const;
    // Empty where a skill is meant for any content.
    static std::string skillFunctionTypeImagePath(SkillFunctionType type);
};

// What a level of a skill asks for and is worth in a produce run.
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

// What a skill does better from a level on.
class SkillCorrection {
public:
    enum class EffectType : int32_t { NONE, DAMAGE, HEAL, DEBUFF_RATE, RECAST, SHIELD };

    int32_t skillId = 0;
    int32_t skillLevel = 0;
    EffectType skillEffectType{};
    float effectValue = 0;
    std::string description;

    void read(const VariantMap& row, const Data& data);
    static std::string getEffectTypeName(EffectType type);
    // "데미지량 12%".
    static std::string getEffectTypeDescription(EffectType type, float value);
};

// A skill that a character has from the start.
class DefaultSkill {
public:
    int32_t characterId = 0;
    int32_t skillId = 0;
    int32_t slot = 0;
    int32_t skillLevel = 0;

    void read(const VariantMap& row, const Data& data);
};

// A discount that a character may grant.
class CharacterSkillDiscount {
public:
    int32_t characterId = 0;
    int32_t discountId = 0;
    float rate = 0;

    void read(const VariantMap& row, const Data& data);
};

// A level of what the shop teaches the player. Type and key together name the skill.
class TrainerSkill {
public:
    // SPECIAL_TRAINING has a character rarity for its key.
    enum class TrainerSkillType : int32_t { SPECIAL_TRAINING = 0 };

    int32_t trainerSkillId = 0;
    int32_t level = 0;
    TrainerSkillType trainerSkillType{};
    int32_t trainerSkillKey = 0;
    float trainerSkillValue = 0;

    void read(const VariantMap& row, const Data& data);
};

// Skills: what they do, cost and depend on.
class SkillTables {
public:
    const Skill* findSkill(int32_t skillId) const { return _skillIndex.find(skillId); }
    // The last row of the table first.
    std::vector<const SkillCondition*> findSkillConditions(int32_t skillId) const { return _skillConditionIndex.find(skillId); }
    // 0 for a level without a condition.
    int32_t findSkillAssessmentPoint(int32_t skillId, int32_t level) const;
    std::vector<const SkillCorrection*> findSkillCorrections(int32_t skillId) const;
    // Those of a kind that a skill of this level has.
    std::vector<const SkillCorrection*> findSkillCorrections(int32_t skillId, int32_t level,
                                                             SkillCorrection::EffectType type) const;
    const std::vector<DefaultSkill>& getDefaultSkills() const { return _defaultSkills; }
    std::vector<const DefaultSkill*> findDefaultSkillList(int32_t characterId) const;

    const SkillDiscount* findSkillDiscount(int32_t discountId) const;
    // A null element finds a discount without one.
    const SkillDiscount* findSkillDiscount(SkillRarityType rarity, const Element* element) const;
    const SkillDiscount* findSkillDiscountBySkill(const Skill* skill) const;
    const SkillDiscountDetail* findSkillDiscountDetail(int32_t discountId, int32_t level) const;
    std::vector<const SkillDiscountDetail*> findSkillDiscountDetailPtrList(int32_t discountId) const;
    // Up to that level.
    std::vector<const SkillDiscountDetail*> findSkillDiscountDetailPtrList(int32_t discountId, int32_t level) const;
    std::vector<const CharacterSkillDiscount*> findCharacterSkillDiscountListByCharacterId(int32_t characterId) const;

    const TrainerSkill* findTrainerSkill(int32_t trainerSkillId) const;
    std::vector<const TrainerSkill*> findTrainerSkills(TrainerSkill::TrainerSkillType type, int32_t key) const;
    // 0 when there is no such skill.
    int32_t getTrainerSkillMaxLevel(TrainerSkill::TrainerSkillType type, int32_t key) const;
    bool isMaxLevelTrainerSkill(const TrainerSkill* skill) const;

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
