#pragma once

#include <cstdint>
#include <string>

#include "app/parameter/master/ConfigTables.h"

namespace talvek::parameter::user {

// The player's level, energies, leaders and place in the arena.
class UserState {
public:
    int32_t level = 0;
    int64_t totalExp = 0;
    // A master character's id.
    int64_t leaderProduceCharacterId = 0;
    int64_t leaderUserBattleCharacterId = 0;
    int32_t totalProduceCompleteCount = 0;
    int32_t maxFollowCount = 0;
    // As the server last said. `EnergyHelper` knows the current ones.
    int32_t firstEnergy = 0;
    int32_t maxFirstEnergy = 0;
    int64_t firstEnergyMaxRecoveryDatetime = 0;
    int32_t secondEnergy = 0;
    int64_t secondEnergyMaxRecoveryDatetime = 0;
    // -1 while the week is being counted; a rank of 0 is none.
    int32_t pvpRank = 0;
    int32_t pvpRate = 0;

    // Adds experience. Each level that it reaches gives its reward. The next level to reach, null at the highest.
    const master::UserLevel* getExp(int64_t gained);

    static std::string getPvpRankString(int rank);
    std::string getPvpRankString() const { return getPvpRankString(pvpRank); }
    static std::string getPvpRateString(int rate);
    std::string getPvpRateString() const { return getPvpRateString(pvpRate); }
};

}  // namespace talvek::parameter::user
