#pragma once

#include "app/parameter/BattleType.h"
#include "app/parameter/user/BattleCharacter.h"
#include "engine/base/RefCounted.h"

namespace talvek {

namespace parts {
// The mark beside an amount that was raised. Any other value is none.
enum class ActiveBoosterType : int32_t { Booster = 2, BoostEvent };
}  // namespace parts

namespace scene {

// What others know of a battle. The battle's scene derives from it, so that these are its names too.
class BattleRecords {
public:
    // What falls out of enemies.
    struct Reward {
        int32_t fe = 0;
        int32_t coin = 0;
        int32_t strengthBall = 0;
        int32_t fg = 0;
    };

    // A fighter as it enters.
    class EntryCharacter : public parameter::user::BattleCharacter {
    public:
        Reward reward;

        EntryCharacter() = default;
        explicit EntryCharacter(const BattleCharacter& character) : BattleCharacter(character) {}
    };

    struct Party {
        std::vector<std::shared_ptr<EntryCharacter>> members;
    };

    // What a battle is started with.
    class Argument : public Ref {
    public:
        Party party;
        // The opponent, or the rival group.
        int64_t enemyUserId = 1;
    };
};

class BattleResult {
public:
    struct Round {
        BattleResultType type = BattleResultType::DRAW;
    };

    BattleResultType type = BattleResultType::DRAW;
    const BattleRecords::Argument* argument = nullptr;
    // Of all enemies that fell.
    BattleRecords::Reward reward;
    // Fighters of both sides, in the order in which they fell.
    std::vector<BattleRecords::EntryCharacter> defeatedEntries;
    // In seconds.
    int64_t gameTime = 0;
    std::vector<Round> rounds;
};

}  // namespace scene

}  // namespace talvek
