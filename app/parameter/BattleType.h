#pragma once

#include <cstdint>

namespace talvek {

// What a battle belongs to.
enum class BattleType : int32_t {
    QUEST,
    // Stages of extra areas and the like.
    EXTRA_QUEST,
    PRODUCE,
    // Arena and championship.
    PVP,
    CHALLENGE_QUEST = 5
};

enum class BattleResultType : int32_t { WIN = 1, LOSE, DRAW };

}  // namespace talvek
