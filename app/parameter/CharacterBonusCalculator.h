#pragma once

#include <cstdint>

namespace talvek::parameter {

namespace master {
enum class BattleStatusType : int32_t;
class ProduceBattleStatusRank;
class ProduceTotalRank;
}  // namespace master
namespace user {
class BattleCharacterData;
}

// What a produced character is worth.
class CharacterBonusCalculator {
public:
    // Raised by so many percent.
    static float calculate(float value, float percent) { return value * (percent / 100 + 1); }
    // A bonus to a training's points counts half.
    static float addTrainingExperience(float value, float add) { return value + add * 0.5f; }

    // The grade that a value of a status reaches, and its lowest grade, copied. Without such a row the target stays.
    static bool getProduceBattleStatusRank(master::BattleStatusType type, float value, master::ProduceBattleStatusRank* rank);
    static bool getMinProduceBattleStatusRank(master::BattleStatusType type, master::ProduceBattleStatusRank* rank);
    // How far a run can raise the status.
    static int32_t getMaxProduceBattleStatusValue(master::BattleStatusType type);

    // The points that its statuses and skills bring, without the leader skill.
    static int32_t getEvaluationPoint(const user::BattleCharacterData* character);
    // The rank that so many points reach, copied.
    static bool getProduceTotalRank(int32_t points, master::ProduceTotalRank* rank);
    // The ends of the ladder of ranks, copied. False leaves the target as it is.
    static bool getMinProduceTotalRank(master::ProduceTotalRank* rank);
    static bool getMaxProduceTotalRank(master::ProduceTotalRank* rank);
};

}  // namespace talvek::parameter
