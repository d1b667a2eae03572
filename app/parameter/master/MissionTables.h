#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class StoryMission {
public:
    int32_t storyMissionId = 0;
    int32_t storyMissionGroupId = 0;
    std::string missionTitle;
    // The screen that the mission leads to, and what it is given.
    int32_t transitionType = 0;
    std::vector<int32_t> transitionValue;
    int32_t bannerId = 0;
    int64_t rewardGroupId = 0;
    std::string description;

    void read(const VariantMap& row, const Data& data);
    // The last row of the group first.
    std::vector<const Reward*> getRewards() const;
    // The first of `getRewards` among equals; null without rewards.
    const Reward* getHighestRarityReward() const;
};

// Story missions for the players who registered within a time.
class StoryMissionGroup {
public:
    enum class GroupType : int32_t { STORY = 1, RUNE = 2 };

    int32_t storyMissionGroupId = 0;
    GroupType storyMissionGroupType{};
    int32_t displayId = 0;
    std::string imagePath;
    int64_t userRegisterDatetimeFrom = 0;
    int64_t userRegisterDatetimeTo = 0;
    std::string clearAnimationCcbiPath;

    void read(const VariantMap& row, const Data& data);
    std::string getTitle() const;
    // Whether players who registered at that time are offered the group.
    bool isActive(int64_t registerDatetime) const;
};

class BasicMission {
public:
    int32_t basicMissionId = 0;
    int32_t basicMissionGroupId = 0;
    int32_t displayId = 0;
    std::string missionTitle;
    std::string description;
    int64_t rewardGroupId = 0;
    // The count to reach.
    int32_t quota = 0;

    void read(const VariantMap& row, const Data& data);
};

class BasicMissionGroup {
public:
    // Types 3, 5 and 6 last for a limited time.
    enum class GroupType : int32_t { DEFAULT = 1 };

    int32_t basicMissionGroupId = 0;
    GroupType basicMissionGroupType{};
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
    const std::vector<StoryMissionGroup>& getStoryMissionGroups() const { return _storyMissionGroups; }
    std::vector<const StoryMissionGroup*> findStoryMissionGroups(StoryMissionGroup::GroupType type) const;
    const StoryMissionGroup* findStoryMissionGroup(int32_t groupId) const;
    std::vector<const StoryMission*> findStoryMissions(int32_t groupId) const;
    const StoryMission* findStoryMission(int32_t groupId, int32_t missionId) const;

    const BasicMission* findBasicMission(int32_t missionId) const;
    std::vector<const BasicMission*> getBasicMissionPtrList(int32_t groupId) const;
    const BasicMissionGroup* findBasicMissionGroup(int32_t groupId) const;
    // The first of that type whose rewards can still be received at the time.
    const BasicMissionGroup* findBasicMissionGroup(BasicMissionGroup::GroupType type, int64_t time) const;
    // Those open now, by id.
    std::vector<const BasicMissionGroup*> getActiveBasicMissionGroupPtrList() const;

protected:
    std::vector<StoryMission> _storyMissions;
    std::vector<StoryMissionGroup> _storyMissionGroups;
    std::vector<BasicMission> _basicMissions;
    std::vector<BasicMissionGroup> _basicMissionGroups;
};

}  // namespace talvek::parameter::master
