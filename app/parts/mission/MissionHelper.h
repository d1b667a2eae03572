#pragma once

#include <functional>
#include <vector>

#include "app/parameter/master/MissionTables.h"
#include "engine/base/RefCounted.h"

namespace talvek::parts {

// Planned: leads to where missions and announcements point, and tells of cleared story missions.
class MissionHelper {
public:
    static void openClearedStoryMissionPopup(std::function<void()> callback) { call(callback); }
    static void moveStoryMission(const parameter::master::StoryMission* mission) {
        transitionScene(mission->transitionType, mission->transitionValue);
    }
    static void transitionScene(int /*kind*/, std::vector<int> /*values*/) {}
};

}  // namespace talvek::parts
