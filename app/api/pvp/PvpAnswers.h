#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "app/api/ApiUtil.h"
#include "app/parameter/BattleResult.h"
#include "engine/base/Variant.h"

// What the answers of the arena and of the championship have in common.
namespace talvek::api::pvp_answers {

// A place whose character the tables lack is empty.
std::array<std::shared_ptr<parameter::user::BattleCharacter>, 4> readDeck(const VariantMap& map, Owner owner);
// By the enemies' numbers; of two for the same one the first holds.
std::vector<scene::BattleRecords::Reward> readDrops(const VariantVector& entries);
// Credits what the enemies dropped, and the experience and energy that the answer to a battle's end tells.
void bookAmounts(const scene::BattleRecords::Reward& drops, const VariantMap& answer);

// What an arena match has changed.
struct MatchEnd {
    struct Rate {
        int before, after;
    };
    Rate own, enemy;
    int gainedPoints;
};
MatchEnd readMatchEnd(const VariantMap& answer);
// When a rival was last beaten, if the answer to the battle's end tells it.
std::optional<int64_t> readLastWinTime(const VariantMap& answer);

}  // namespace talvek::api::pvp_answers
