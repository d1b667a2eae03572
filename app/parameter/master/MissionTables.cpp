/*
 * Loads story and basic missions with their groups and selects them by id, type or time. Missions
 * point to their group by id, and a story mission points to its rewards by reward group, which
 * `rules()` resolves when asked. The two kinds of group are limited in different ways: story
 * groups by when the player registered, basic groups by the current time or a time that the caller
 * passes. Searches for one record give null when no row matches.
 */
#include "app/parameter/master/MissionTables.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "lib/Localized.h"
#include "lib/UnixTime.h"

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
    storyMissionGroupType = rowEnum<GroupType>(row, "storyMissionGroupType");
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
    basicMissionGroupType = rowEnum<GroupType>(row, "basicMissionGroupType");
    bannerId = rowInt(row, "bannerId");
    displayId = rowInt(row, "displayId");
    missionGroupImagePath = rowText(row, "missionGroupImagePath");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
    rewardReceiveEndDatetime = rowInt64(row, "rewardReceiveEndDatetime");
}

std::vector<const Reward*> StoryMission::getRewards() const { return rules().findRewards(rewardGroupId); }

// Walks the rewards once and keeps the best so far. Only a strictly higher rarity replaces it, so
// with rarities -1, 3, 3 the result is the second reward: it beats the first, and the third merely
// equals it.
const Reward* StoryMission::getHighestRarityReward() const {
    const Reward* best = nullptr;
    int32_t bestRarity = 0;
    for (const Reward* reward : getRewards()) {
        const int32_t rarity = Reward::getRarityType(reward->giftType, reward->giftId);
        // The test of `best` lets the first reward in at any rarity. Without it a group of runes
        // only, all with rarity -1, would never beat the starting 0 and the result would be null.
        if (best && rarity <= bestRarity) continue;
        best = reward;
        bestRarity = rarity;
    }
    return best;
}

std::string StoryMissionGroup::getTitle() const {
    switch (storyMissionGroupType) {
        case GroupType::STORY: return "스토리 미션";
        case GroupType::RUNE: return localized(Localized::RUNE_STORY_MISSION);
    }
    // Reached when the type is neither of the two above, such as the zero that a group has before
    // it is read.
    return "";
}

bool StoryMissionGroup::isActive(int64_t registerDatetime) const {
    // Both ends count: for 100 to 200, a registration at 200 is in and one at 201 is out. A zero
    // isn't read as an open end here, so a group whose upper limit is 0 matches no later
    // registration.
    return userRegisterDatetimeFrom <= registerDatetime && registerDatetime <= userRegisterDatetimeTo;
}

std::vector<const StoryMissionGroup*> MissionTables::findStoryMissionGroups(StoryMissionGroup::GroupType type) const {
    return findAll(_storyMissionGroups, [=](const auto& group) { return group.storyMissionGroupType == type; });
}

const StoryMissionGroup* MissionTables::findStoryMissionGroup(int32_t groupId) const {
    return findFirst(_storyMissionGroups, [=](const auto& group) { return group.storyMissionGroupId == groupId; });
}

std::vector<const StoryMission*> MissionTables::findStoryMissions(int32_t groupId) const {
    return findAll(_storyMissions, [=](const auto& mission) { return mission.storyMissionGroupId == groupId; });
}

const StoryMission* MissionTables::findStoryMission(int32_t groupId, int32_t missionId) const {
    return findFirst(_storyMissions, [=](const auto& mission) {
        // Both ids have to match, so a mission id asked for under the wrong group gives null.
        // Basic missions, in contrast, are found by their mission id alone.
        return mission.storyMissionGroupId == groupId && mission.storyMissionId == missionId;
    });
}

const BasicMission* MissionTables::findBasicMission(int32_t missionId) const {
    return findFirst(_basicMissions, [=](const auto& mission) { return mission.basicMissionId == missionId; });
}

std::vector<const BasicMission*> MissionTables::getBasicMissionPtrList(int32_t groupId) const {
    return findAll(_basicMissions, [=](const auto& mission) { return mission.basicMissionGroupId == groupId; });
}

const BasicMissionGroup* MissionTables::findBasicMissionGroup(int32_t groupId) const {
    return findFirst(_basicMissionGroups, [=](const auto& group) { return group.basicMissionGroupId == groupId; });
}

const BasicMissionGroup* MissionTables::findBasicMissionGroup(BasicMissionGroup::GroupType type, int64_t time) const {
    return findFirst(_basicMissionGroups, [=](const auto& group) {
        // Only the deadline for receiving rewards is compared, and a time equal to it still
        // counts. `startDatetime` and `endDatetime` play no part, so a group that has ended is
        // still found while its rewards can be collected.
        return group.basicMissionGroupType == type && group.rewardReceiveEndDatetime >= time;
    });
}

// Filters by the running time of the group and ignores the reward deadline. A group that is over
// but still pays out is therefore missing here, although the search by type and time can return
// it.
std::vector<const BasicMissionGroup*> MissionTables::getActiveBasicMissionGroupPtrList() const {
    auto groups = findAll(_basicMissionGroups, [](const auto& group) {
        return UnixTime::getInstance()->isValidTerm(group.startDatetime, group.endDatetime);
    });
    // Orders by group id, not by `displayId`. The sort is stable, so rows with the same id would
    // stay in the order they were collected.
    std::stable_sort(groups.begin(), groups.end(),
                     [](const auto* a, const auto* b) { return a->basicMissionGroupId < b->basicMissionGroupId; });
    return groups;
}

}  // namespace talvek::parameter::master
