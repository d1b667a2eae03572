#pragma once

#include <cstdint>

namespace talvek::parameter {

namespace master {
class ProduceTotalRank;
}
namespace user {
class BattleCharacterData;
}

// What a produced character is worth.
class CharacterBonusCalculator {
public:
    // The points that its statuses and skills bring, without the leader skill.
    static int32_t getEvaluationPoint(const user::BattleCharacterData* character);
    // The ends of the ladder of ranks, copied. False leaves the target as it is.
    static bool getMinProduceTotalRank(master::ProduceTotalRank* rank);
    static bool getMaxProduceTotalRank(master::ProduceTotalRank* rank);
};

}  // namespace talvek::parameter
