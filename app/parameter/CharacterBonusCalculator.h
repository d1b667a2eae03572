#pragma once

#include <cstdint>

namespace talvek::parameter {

namespace user {
class BattleCharacterData;
}

// What a produced character is worth.
class CharacterBonusCalculator {
public:
    // The points that its statuses and skills bring, without the leader skill.
    static int32_t getEvaluationPoint(const user::BattleCharacterData* character);
};

}  // namespace talvek::parameter
