#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/ProduceCharacter.h"

namespace talvek::parameter::user {

// A past battle of the championship, seen from the player's side. The person in it is the opponent.
class ChampionshipBattleLog {
public:
    struct Round {
        // 0 until it is known.
        int32_t battleResultType = 0;
        std::vector<std::unique_ptr<BattleCharacter>> deck;
    };
    using Rounds = std::array<Round, 2>;

    int32_t battleResultType = 0;
    std::string name;
    int32_t level = 0;
    int32_t rankPoint = 0;
    int32_t rank = 0;
    int64_t userId = 0;
    std::unique_ptr<ProduceCharacter> leader;
    int64_t battleDatetime = 0;
    int32_t internalId = 0;
    // They are asked for one by one.
    Rounds rounds;

    bool hasDetail() const { return !rounds[0].deck.empty() || !rounds[1].deck.empty(); }
};

// A row of the championship's ranking.
struct ChampionshipRankingEntry {
    std::string name;
    int32_t battlePoint = 0;
    int32_t rank = 0;
    int64_t userId = 0;
    int32_t level = 0;
    // Only the rows that are shown look the character up.
    int32_t leaderCharacterId = 0, leaderRarity = 0;
};

}  // namespace talvek::parameter::user
