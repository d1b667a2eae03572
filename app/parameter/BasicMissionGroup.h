#pragma once

#include <cstdint>
#include <vector>

#include "app/parameter/master/MissionTables.h"

namespace talvek::parameter {

// How far the player is in a group of missions.
class BasicMissionGroup {
public:
    struct Mission {
        // Null for one that the tables don't have.
        const master::BasicMission* mission = nullptr;
        int32_t count = 0;
        bool clearFlag = false;
        bool rewardReceivedFlag = false;
    };

    const master::BasicMissionGroup* master = nullptr;
    int64_t endDatetime = 0;
    int64_t rewardReceiveEndDatetime = 0;
    std::vector<Mission> missions;
};

}  // namespace talvek::parameter
