#pragma once

#include "app/parameter/master/MissionTables.h"
#include "app/parameter/user/RecordList.h"

namespace talvek::parameter::user {

// How far the player is in a group of story missions, which are done one after the other.
class StoryMission {
public:
    int32_t storyMissionGroupId = 0;
    // A mission was cleared that the player hasn't been shown yet.
    bool updated = false;

    void read(const VariantMap& row);

    // 0 for none.
    int32_t getLatestClearedStoryMissionId() const { return _latestClearedStoryMissionId; }
    void setLatestClearedStoryMissionId(int id) { _latestClearedStoryMissionId = id; }

    const master::StoryMissionGroup* getGroup() const;
    const master::StoryMission* getLatestClearedStoryMission() const;
    // Null when all are cleared.
    const master::StoryMission* getCurrentStoryMission() const;
    bool isAllCleared() const { return !getCurrentStoryMission(); }

private:
    int32_t _latestClearedStoryMissionId = 0;
};

// Today's login bonuses. The names are those of the server's answer.
class LoginBonus {
public:
    struct Daily {
        // The bonus, and the day of it that today's stamp grants.
        int32_t lbi = 0;
        int32_t rdi = 0;
        // Their order.
        int32_t di = 0;
    };
    struct Character {
        int32_t ci = 0;
        int32_t lbi = 0;
        int32_t di = 0;
    };
    std::vector<Daily> dailies;
    std::vector<Character> characters;
    std::vector<Character> firstTimeRanks;
};

// Story missions and login bonuses.
class Missions {
public:
    RecordList<StoryMission> storyMissions;
    // Null once it was shown.
    std::unique_ptr<LoginBonus> loginBonus;

    // A group that the player hasn't begun is added.
    StoryMission* getStoryMission(int groupId);
    void updateStoryMission(int groupId, int clearedMissionId);
    void setUpdateFlagToAllMissions(bool updated);
    bool isAllStoryMissionCleared() const;
    // In the order in which the groups are shown.
    const RecordList<StoryMission>& getStoryMissionsSorted();

    void setLoginBonus(const VariantMap& map);
};

}  // namespace talvek::parameter::user
