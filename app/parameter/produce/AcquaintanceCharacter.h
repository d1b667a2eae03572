#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/ProduceCharacter.h"

namespace talvek::parameter::user {

// From 0 to 5, by the share of the highest evaluation.
using EvaluationRank = int32_t;

// Somebody whom the main character meets in a run. Several of the crowd may be the same master character.
class AcquaintanceCharacter {
public:
    using RoleType = master::CharacterGroup::RoleType;

    // What it thinks of the main character, from 0 to `getMaxEvaluation()`.
    int32_t evaluation = 0;
    // Came with the party: a companion.
    bool eventCharacterFlg = false;
    // The companion that is borrowed from another player.
    bool partnerFlg = false;
    // The player's or the partner's record for a companion, else a dummy.
    const ProduceCharacter* character = nullptr;
    std::string nickname;
    // Leaves when the storm is over.
    bool temporaryFlag = false;

    AcquaintanceCharacter() = default;
    AcquaintanceCharacter(const ProduceCharacter* record, int32_t firstEvaluation);
    virtual ~AcquaintanceCharacter() = default;
    // A teammate, a master or a judge, by the character's role; null for any other role.
    static std::unique_ptr<AcquaintanceCharacter> create(const ProduceCharacter* record, int32_t firstEvaluation = 0);

    const master::Character* getCharacterParam() const { return character->master; }
    int32_t getCharacterId() const { return character->master->characterId; }
    int32_t getCharacterGroupId() const { return character->master->characterGroup->characterGroupId; }
    RoleType getRoleType() const { return character->master->characterGroup->roleType; }
    bool isUniqueMobCharacter() const;
    bool isUniqueMobCharacterGroup() const;

    virtual float getMaxEvaluation() const { return 120; }
    // Sets the evaluation, within 0 and `max`, and tells by how much it changed.
    int32_t adjustEvaluation(float value, float max);
    EvaluationRank getEvaluationRankByValue() const;

    // These two hold for one turn.
    virtual bool isSpecialTagEnable() const { return false; }
    virtual void setSpecialTagFlag(bool) {}
    virtual bool isTrickable() const { return false; }
    virtual void setTrickFlag(bool) {}
    virtual void clearFlags() { setTrickFlag(false); }

    void setEventCharacterFlg(bool flag) { eventCharacterFlg = flag; }
    bool getPartnerFlg() const { return partnerFlg; }
    void setPartnerFlg(bool flag) { partnerFlg = flag; }
    virtual bool canBattle() const { return false; }
    virtual void setCanBattleFlag(bool) {}
};

// Trains and fights beside the main character.
class Teammate : public AcquaintanceCharacter {
public:
    std::vector<BattleCharacterSkill> battleSkillList;

    using AcquaintanceCharacter::AcquaintanceCharacter;

    bool isSpecialTagEnable() const override { return _specialTagFlag; }
    void setSpecialTagFlag(bool flag) override { _specialTagFlag = flag; }
    bool isTrickable() const override { return _trickFlag; }
    void setTrickFlag(bool flag) override { _trickFlag = flag; }
    void clearFlags() override { _specialTagFlag = _trickFlag = false; }
    bool canBattle() const override { return _canBattleFlag; }
    void setCanBattleFlag(bool flag) override { _canBattleFlag = flag; }

    void addSkill(const BattleCharacterSkill& skill) { battleSkillList.push_back(skill); }
    BattleCharacterSkill* findBattleSkillBySkillId(int32_t skillId);
    // As a fighter, with the skills learned so far and its rank. `ProduceCharacter::getLevel` tells the level.
    BattleCharacter toBattleCharacter(int level) const { return {getCharacterParam(), level, battleSkillList}; }

private:
    bool _specialTagFlag = false;
    bool _trickFlag = false;
    bool _canBattleFlag = true;
};

// Teaches the main character.
class Master : public AcquaintanceCharacter {
public:
    // Has taken the main character as a pupil.
    bool masterFlag = false;

    using AcquaintanceCharacter::AcquaintanceCharacter;

    float getMaxEvaluation() const override { return 140; }
    void clearFlags() override {}
};

// Watches the main character for the draft.
class Judge : public AcquaintanceCharacter {
public:
    using AcquaintanceCharacter::AcquaintanceCharacter;

    float getMaxEvaluation() const override { return 140; }
    // The best verdict that the evaluation reaches, or null.
    const master::ProduceObservation* getProduceObservation(const master::Style* style) const;
};

}  // namespace talvek::parameter::user
