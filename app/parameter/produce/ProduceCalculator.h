#pragma once

#include "app/parameter/produce/ProduceCharacter.h"
#include "app/parameter/produce/ProduceCondition.h"

namespace talvek::parameter {

namespace user {
class ProduceScript;
}

// The small formulas and chances that several rules of a run share.
class ProduceCalculator {
public:
    enum StormType : int32_t { NO_CHANGE, STORM_BEGINS, STORM_IS_OVER };

    static StormType getStormTypeByTurn(int32_t turn);
    // What the condition adds to a training: 0.1 is a tenth.
    static float getConditionEffectByConditionType(ConditionType condition);
    // The chance of a trick in percent; -1 for what is no rank.
    static int32_t getRateByRank(user::EvaluationRank rank);
    // Of the first bonus of that kind; 0 without one.
    static float getEffectValue(master::LogicType type, const ProduceCharacter::Bonuses& bonuses);

    // Both tell what was really added.
    static int32_t addEvaluation(user::AcquaintanceCharacter* member, int32_t amount);
    static int32_t addEvaluation(int32_t characterId, int32_t amount, const ProduceCharacter::Acquaintances* members);
    // Takes up to ten points and tells how many. If any, the record then holds the loss in their place.
    static int32_t decreaseExpPoint(master::ExperimentPoint* points, master::EffectStatusType type);
    // All statuses but the effect hit rate.
    static void updateMainBattleCharacterStatus(master::BattleStatusType type, float value, user::BattleCharacter* character);

    // Two dice decide, so that a low percentage hurts less often than it says, and a high one more often.
    static bool isInjure(float injuryPercentage);
    static bool isCritical();
    // Sets a companion's trick flag for this turn.
    static void drawTrickEvent(user::AcquaintanceCharacter* member, const ProduceCharacter* characters);
    static bool isTrickEnable(const ProduceCharacter::Acquaintances* members);

    // A copy of a reward of the current story; an empty one where it has no such.
    static master::ProduceScriptConfig getReward(int32_t internalId, const std::shared_ptr<user::ProduceScript>& script);
    // Raises a reward by the bonuses of those in the story, and by the thunder.
    static void applyBonusToReward(const std::vector<int32_t>& characterIds, master::ProduceScriptConfig& config,
                                   const ProduceCharacter* characters);
    // Appends what a main character starts with: the leader skill and the normal one.
    static void generateBattleCharacterSkillList(int32_t characterId, std::vector<user::BattleCharacterSkill>* skillList,
                                                 std::vector<user::BattleCharacterSkill>* possessionSkillList);
};

}  // namespace talvek::parameter
