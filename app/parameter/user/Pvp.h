#pragma once

#include "app/parameter/user/PvpRecords.h"

namespace talvek::parameter::user {

// The arena as the server last told of it, and its opening hours.
class Pvp {
public:
    // Of this week and of the last one.
    std::vector<PvpUserInfo> currentRankedUsers;
    std::vector<PvpUserInfo> previousRankedUsers;
    // Battles that the player began, newest first.
    std::vector<BattleLog> battleLogs;
    // Since the last battle.
    bool attackLogsLoaded = false;
    std::vector<std::shared_ptr<PvpReward>> weeklyRewards;
    // When the server next ranks the players.
    int64_t rankingUpdateDatetime = 0;

    static Pvp* getInstance();
    static void destroyInstance();

    PvpUserInfo* getCurrentRankedUser(int64_t userId);
    PvpUserInfo* getPreviousRankedUser(int64_t userId);
    BattleLog* getBattleLog(int64_t internalId);
    // The oldest ones go.
    void addAttackLog(BattleLog log);
    void pushPvpWeeklyReward(std::shared_ptr<PvpReward> reward) { weeklyRewards.push_back(std::move(reward)); }

    // Seconds until a rival group fights again; 0 for now.
    static int64_t getRematchTime(const master::PvpEnemyGroup* group);
    // Whether any rival group does.
    static bool canBattleRival();
    // Seconds of the weekly pause that are left; 0 while the arena is open. In the last hour it may be negative.
    static int64_t getRemainingTimeUntilReopening();
};

}  // namespace talvek::parameter::user
