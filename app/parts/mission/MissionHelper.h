#pragma once

#include <functional>
#include <vector>

#include "app/parameter/master/MissionTables.h"
#include "engine/base/RefCounted.h"

namespace talvek::parts {

// Leads to where missions and announcements point, and tells of cleared story missions.
class MissionHelper {
public:
    // Each is told of once. The callback comes when the popup is closed, or at once if there is nothing new. During a
    // lesson the news waits for the next call after it, at the latest the home's.
    static void openClearedStoryMissionPopup(std::function<void()> callback);
    // Nothing for null.
    static void moveStoryMission(const parameter::master::StoryMission* mission);
    // Kind and values are those of a table's row or of the server. Without the values that it needs nothing happens.
    static void transitionScene(int kind, std::vector<int> values);
};

}  // namespace talvek::parts
