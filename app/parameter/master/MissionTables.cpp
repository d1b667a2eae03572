#include "app/parameter/master/MissionTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void StoryMission::read(const VariantMap& row, const Data&) {
    storyMissionId = rowInt(row, "storyMissionId");
    storyMissionGroupId = rowInt(row, "storyMissionGroupId");
    missionTitle = rowText(row, "missionTitle");
    transitionType = rowInt(row, "transitionType");
    transitionValue = rowIntList(row, "transitionValue");
    bannerId = rowInt(row, "bannerId");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    description = rowText(row, "description");
}

void StoryMissionGroup::read(const VariantMap& row, const Data&) {
    storyMissionGroupId = rowInt(row, "storyMissionGroupId");
    displayId = rowInt(row, "displayId");
    imagePath = rowText(row, "imagePath");
    userRegisterDatetimeFrom = rowInt64(row, "userRegisterDatetimeFrom");
    userRegisterDatetimeTo = rowInt64(row, "userRegisterDatetimeTo");
    clearAnimationCcbiPath = rowText(row, "clearAnimationCcbiPath");
}

void BasicMission::read(const VariantMap& row, const Data&) {
    basicMissionId = rowInt(row, "basicMissionId");
    basicMissionGroupId = rowInt(row, "basicMissionGroupId");
    displayId = rowInt(row, "displayId");
    missionTitle = rowText(row, "missionTitle");
    description = rowText(row, "description");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    quota = rowInt(row, "quota");
}

void BasicMissionGroup::read(const VariantMap& row, const Data&) {
    basicMissionGroupId = rowInt(row, "basicMissionGroupId");
    bannerId = rowInt(row, "bannerId");
    displayId = rowInt(row, "displayId");
    missionGroupImagePath = rowText(row, "missionGroupImagePath");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
    rewardReceiveEndDatetime = rowInt64(row, "rewardReceiveEndDatetime");
}

}  // namespace talvek::parameter::master
