/*
 * Tracks how far the player is in each group of story missions and reads the login bonuses from an
 * answer. A `StoryMission` keeps only the group's id and the last cleared mission, and looks up
 * the rest in `rules()` at each call, so new rules leave no stale pointers in it. Missions of a
 * group are taken to be numbered upwards from 1 without gaps.
 */
#include "app/parameter/user/Missions.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::parameter::user {

namespace {
std::vector<LoginBonus::Character> readCharacters(const VariantValue& list) {
    std::vector<LoginBonus::Character> characters;
    for (const VariantValue& element : list.asVector()) {
        const VariantMap& map = element.asMap();
        characters.push_back({map.at("ci").asInt(), map.at("lbi").asInt(), map.at("di").asInt()});
    }
    return characters;
}
}  // namespace

void StoryMission::read(const VariantMap& row) {
    // With mission 5 in progress, 4 is the latest cleared. With mission 1 it is 0, which stands
    // for none.
    storyMissionGroupId = master::rowInt(row, "storyMissionGroupId");
    // The row has the mission in progress.
    _latestClearedStoryMissionId = master::rowInt(row, "storyMissionId") - 1;
}

const master::StoryMissionGroup* StoryMission::getGroup() const { return rules().findStoryMissionGroup(storyMissionGroupId); }

const master::StoryMission* StoryMission::getLatestClearedStoryMission() const {
    if (_latestClearedStoryMissionId == 0) return nullptr;
    return rules().findStoryMission(storyMissionGroupId, _latestClearedStoryMissionId);
}

// The one after the latest cleared: 5 after 4, and 1 when none is cleared.
const master::StoryMission* StoryMission::getCurrentStoryMission() const {
    return rules().findStoryMission(storyMissionGroupId, _latestClearedStoryMissionId + 1);
}

// Does not return null: a group without a record gets one, which stays in the list. Even a mere
// question about a group can therefore lengthen `storyMissions`.
StoryMission* Missions::getStoryMission(int groupId) {
    StoryMission* mission =
        findRecord(storyMissions, [=](const StoryMission& each) { return each.storyMissionGroupId == groupId; });
    if (mission) return mission;
    mission = storyMissions.emplace_back(std::make_unique<StoryMission>()).get();
    mission->storyMissionGroupId = groupId;
    return mission;
}

void Missions::updateStoryMission(int groupId, int clearedMissionId) {
    StoryMission* mission = getStoryMission(groupId);
    mission->updated = true;
    mission->setLatestClearedStoryMissionId(clearedMissionId);
}

void Missions::setUpdateFlagToAllMissions(bool updated) {
    for (const auto& mission : storyMissions) mission->updated = updated;
}

// Also true while there are no records.
bool Missions::isAllStoryMissionCleared() const {
    return std::all_of(storyMissions.begin(), storyMissions.end(), [](const auto& mission) { return mission->isAllCleared(); });
}

// Reorders the player's own list, not a copy. A group that the rules don't have sorts as 0, and
// equal ids keep their order.
const RecordList<StoryMission>& Missions::getStoryMissionsSorted() {
    const auto displayId = [](const auto& mission) {
        const master::StoryMissionGroup* group = mission->getGroup();
        return group ? group->displayId : 0;
    };
    std::stable_sort(storyMissions.begin(), storyMissions.end(),
                     [&](const auto& a, const auto& b) { return displayId(a) < displayId(b); });
    return storyMissions;
}

void Missions::setLoginBonus(const VariantMap& map) {
    // Starts afresh, so nothing of the last bonus is mixed in, and pointers to it end here.
    loginBonus = std::make_unique<LoginBonus>();
    for (const VariantValue& element : map.at("nlbl").asVector()) {
        const VariantMap& daily = element.asMap();
        loginBonus->dailies.push_back({daily.at("lbi").asInt(), daily.at("rdi").asInt(), daily.at("di").asInt()});
    }
    // Only the daily ones are sorted, by `di`; both lists of characters stay in the order of the
    // answer.
    std::stable_sort(loginBonus->dailies.begin(), loginBonus->dailies.end(),
                     [](const LoginBonus::Daily& a, const LoginBonus::Daily& b) { return a.di < b.di; });
    loginBonus->characters = readCharacters(map.at("clbl"));
    loginBonus->firstTimeRanks = readCharacters(map.at("ftrlbl"));
}

}  // namespace talvek::parameter::user
