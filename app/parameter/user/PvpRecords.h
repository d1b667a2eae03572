#pragma once

#include <array>

#include "app/parameter/master/ItemTables.h"
#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/ProduceCharacter.h"

namespace talvek::parameter::user {

// Another player of the arena.
class PvpUserInfo {
public:
    std::string name;
    int32_t level = 0;
    int32_t rate = 0;
    int32_t rank = 0;
    int64_t userId = 0;
    // Both may be missing.
    std::shared_ptr<ProduceCharacter> leaderProduceCharacter;
    std::array<std::shared_ptr<BattleCharacter>, 4> deck;
};

// An arena battle that the player began, or that somebody began against the player.
class BattleLog {
public:
    // The result of the battle, as the server numbers it.
    int32_t battleResultType = 0;
    PvpUserInfo userInfo;
    bool detailLoaded = false;
    int64_t internalId = 0;
    int64_t battleDatetime = 0;
};

// What a title earned at the end of the week.
class PvpReward {
public:
    int32_t pvpTitleId = 0;
    std::vector<master::Reward> rewards;
};

// How a championship ended for the player.
class ChampionshipReward {
public:
    int32_t eventId = 0;
    int32_t battlePoint = 0;
    int32_t rank = 0;
    std::vector<master::Reward> rewards;
};

// Wins against a rival group.
class PvpWinCount {
public:
    int32_t pvpEnemyGroupId = 0;
    int64_t lastWinDatetime = 0;
    int32_t winCount = 0;

    void read(const VariantMap& row);
};

class PvpRate {
public:
    int32_t pvpRate = 0;

    void read(const VariantMap& row);
};

}  // namespace talvek::parameter::user
