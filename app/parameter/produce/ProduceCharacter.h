#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "app/parameter/master/ProduceBattleTables.h"
#include "app/parameter/master/ProduceScriptTables.h"
#include "app/parameter/produce/AcquaintanceCharacter.h"
#include "app/parameter/produce/BonusLogic.h"

namespace talvek::parameter {

namespace user {
class TrainingResult;
}

// The people of a run: the main character with what it has learned, all whom it has met, and the next enemies.
// Lookups give the first match in the order of arrival.
class ProduceCharacter {
public:
    using Acquaintances = std::vector<user::AcquaintanceCharacter*>;
    using Bonuses = std::vector<const master::CharacterBonus*>;
    using RoleType = master::CharacterGroup::RoleType;

    static constexpr int32_t JUDGE_ID = 201501, JUDGE_GROUP_ID = 2015;
    static constexpr int32_t STORM_VISITOR_ID = 201201;
    // The nameless crowd.
    static constexpr int32_t MOB_GROUP_IDS[] = {2006, 2007, 2014};

    // The main character as the fighter that it is becoming, and the player's record of it.
    user::BattleCharacter mainBattleCharacter;
    const user::ProduceCharacter* mainProduceCharacter = nullptr;
    // Where screens keep a teammate while they show its details.
    user::BattleCharacter detailBattleCharacter;
    std::vector<std::unique_ptr<user::AcquaintanceCharacter>> _memberCharacterList;
    // The companion borrowed from another player, if any.
    std::shared_ptr<user::ProduceCharacter> partner;

    // The enemies of the coming match, and after it those of the last.
    const master::ProduceEnemyLeaderCharacter* nextEnemyLeader = nullptr;
    std::vector<int32_t> enemyCharacterIdList;
    // Despite its name it holds group ids: those that no enemy may be of.
    std::vector<int32_t> exclusiveCharacterIdList;
    DifficultyType enemyDifficultyType = DifficultyType::NORMAL;
    // Character ids of those who went into the last battle with the main character.
    std::vector<int32_t> party;
    float partyAverageLevel = 0;

    // The level reached of each discount.
    std::vector<const master::SkillDiscountDetail*> skillDiscountList;
    // What the main character may equip.
    std::vector<user::BattleCharacterSkill> possessionSkillList;
    Bonuses mainCharacterBonusList;
    // The discounts that are of use in this run.
    std::vector<const master::SkillDiscount*> canGetSkillDiscountList;

    // --- Before `Produce::produceStartSetup`: the main character, then the deck in the order of its slots.
    void setMainCharacterBase(const user::ProduceCharacter* character);
    // A teammate or a master with its first evaluation and skills; null for any other role.
    user::AcquaintanceCharacter* addCompanion(const user::ProduceCharacter* character);
    user::AcquaintanceCharacter* addPartner(std::shared_ptr<user::ProduceCharacter> character);

    // --- Coming and going.
    user::AcquaintanceCharacter* addMemberCharacter(std::unique_ptr<user::AcquaintanceCharacter> member);
    user::ProduceCharacter* createDummyCharacter(const master::Character* character);
    // Not added yet; null for a character without a role. A judge's stories are queued.
    std::unique_ptr<user::AcquaintanceCharacter> createMobCharacter(const master::Character* character);
    void addMobMemberCharacters(int count, bool temporary);
    // The course's own characters, the crowd and the judge.
    void addRegularMob(int32_t produceId);
    void replaceUniqueMobCharacters();
    void addTemporaryCharacterWithStorm();
    void deleteTemporaryCharacter();

    // --- Who is there.
    const master::Character* getMainCharacterParam() const { return mainBattleCharacter.master; }
    const user::AcquaintanceCharacter* findCharacterByCharacterId(int32_t characterId) const;
    user::AcquaintanceCharacter* findCharacterByCharacterIdUnConst(int32_t characterId) const;
    // These two are asked only for who is there.
    user::Teammate* findTeammateByCharacterId(int32_t characterId) const;
    user::Judge* getJudge() const;
    // Null outside a storm.
    user::AcquaintanceCharacter* findStormVisitor() const;
    std::vector<user::Master*> getMasterList() const;
    Acquaintances getCharactersParamByRole(RoleType role) const;
    // The companions; all others but the judge; the companions of a group.
    Acquaintances getEventCharacters() const;
    Acquaintances getOtherCharacters() const;
    Acquaintances getStotyCharactersByGroupId(int32_t groupId) const;
    bool hasEventCharacterGroup(int32_t groupId) const;
    bool isTrickEnable() const;
    float changeJudgeEvaluation(float amount);

    // --- Skills and discounts.
    void setMainBattleCharacterSkillList(const std::vector<user::BattleCharacterSkill>* skills);
    bool hasEquipSkill() const;
    // Of a reward's three skills the one for the main character's style; null for a style without one.
    master::ProduceScriptConfig::SkillGain* findSkillGain(master::ProduceScriptConfig& config) const;
    const master::ProduceScriptConfig::SkillGain* findSkillGain(const master::ProduceScriptConfig& config) const;
    // The level reached, or null.
    const master::SkillDiscountDetail* findSkillDiscount(int32_t discountId) const;
    void addSkillDiscount(const master::SkillDiscountDetail* detail);
    bool isSkillDiscountMaxLevel(master::Element::Type element, master::SkillRarityType rarity) const;
    void setCanGetSkillDiscountListByScriptConfig(const std::vector<const master::ProduceScriptConfig*>& configs);
    // Teammates learn and improve skills of their own while they train.
    void setLevelUpSkillAcquaintanceCharacter(const Acquaintances& trainees, user::TrainingResult* result);

    // --- Bonuses: by level, or with `mainCharacterBonus` by awakening.
    const Bonuses& findActiveCharacterBonusPtrList(int32_t characterId, bool mainCharacterBonus) const;
    float findBonusEffectValue(int32_t characterId, master::LogicType type, bool mainCharacterBonus) const;

    // --- Battles.
    void setPartyAverageLevel();
    int getLevel(const user::AcquaintanceCharacter* member, master::ProduceBattleType type) const;
    std::vector<user::Teammate*> getBattleTeammates() const;
    // A balanced party, companions first. Fewer when there aren't so many.
    Acquaintances selectBattleCharacterIds(int count) const;
    void setNextEnemyData(const std::vector<int32_t>& characterIds, DifficultyType difficulty);

private:
    user::AcquaintanceCharacter* addMob(int32_t characterId);
    void allowSkillDiscount(master::SkillRarityType rarity, const master::Element* element);

    std::vector<std::unique_ptr<user::ProduceCharacter>> _dummyCharacters;
    // By character id.
    mutable std::unordered_map<int32_t, Bonuses> _characterBonusCache, _mainCharacterBonusCache;
};

}  // namespace talvek::parameter
