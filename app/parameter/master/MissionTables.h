#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class StoryMission {
public:
    int32_t storyMissionId = 0;
    int32_t storyMissionGroupId = 0;
    std::string missionTitle;
    int32_t transitionType = 0;
    std::vector<int32_t> transitionValue;
    int32_t bannerId = 0;
    int64_t rewardGroupId = 0;
    std::string description;
    // LINK rewards | list of pointers to `Reward` | none

    void read(const VariantMap& row, const Data& data);
};

class StoryMissionGroup {
public:
    int32_t storyMissionGroupId = 0;
    // LINK storyMissionGroupType | `StoryMissionGroup::GroupType` (int32) | "storyMissionGroupType"
    int32_t displayId = 0;
    std::string imagePath;
    int64_t userRegisterDatetimeFrom = 0;
    int64_t userRegisterDatetimeTo = 0;
    std::string clearAnimationCcbiPath;

    void read(const VariantMap& row, const Data& data);
};

class BasicMission {
public:
    int32_t basicMissionId = 0;
    int32_t basicMissionGroupId = 0;
    int32_t displayId = 0;
    std::string missionTitle;
    std::string description;
    int64_t rewardGroupId = 0;
    int32_t quota = 0;

    void read(const VariantMap& row, const Data& data);
};

class BasicMissionGroup {
public:
    int32_t basicMissionGroupId = 0;
    // LINK basicMissionGroupType | `BasicMissionGroup::GroupType` (int32) | "basicMissionGroupType"
    int32_t bannerId = 0;
    int32_t displayId = 0;
    std::string missionGroupImagePath;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;
    int64_t rewardReceiveEndDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

// Missions.
class MissionTables {
public:
protected:
    std::vector<StoryMission> _storyMissions;
    std::vector<StoryMissionGroup> _storyMissionGroups;
    std::vector<BasicMission> _basicMissions;
    std::vector<BasicMissionGroup> _basicMissionGroups;
};

}  // namespace talvek::parameter::master
