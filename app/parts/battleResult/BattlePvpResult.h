#pragma once

#include "app/parts/battleResult/BattleResultFlow.h"

namespace talvek::parameter::user {
class BattleLog;
}

namespace talvek::parts {

// Presents the end of an arena or rival battle, after its answer was booked, and ends with the finish callback.
class BattlePvpResult : public BattleResultFlow {
public:
    // Both sides of an arena match.
    struct PvpInfo {
        int ownRateBefore = 0, ownRateAfter = 0;
        int ownPointBefore = 0, ownPointAfter = 0;
        std::string enemyName;
        int enemyLevel = 0;
        int enemyLeaderCharacterId = 0;
        int enemyRateBefore = 0, enemyRateAfter = 0;
        int enemyLeaderRarity = 0;
    };

    static BattlePvpResult* create() { return make<BattlePvpResult>(); }

    void setup(const scene::Battle* battle, int levelBefore, int levelAfter, const PvpInfo& info, bool showArenaInfo,
               const std::vector<ActiveBoosterType>& boosters, bool skipStoryMission);

    // The battle's, from `setup` on.
    BattleResultType _resultType = BattleResultType::DRAW;

private:
    void showFixedReward(const Done& done);
    void showPvpInfo(const Done& done);

    PvpInfo _pvpInfo;
};

// Reports an arena or rival battle, books the answer and has it presented. It lies in the battle's scene.
class BattlePvpResultParent : public SceneNode {
public:
    static BattlePvpResultParent* create() { return make<BattlePvpResultParent>(); }

    // Takes over the log, which only an arena match has. `then` leaves a rival battle; without it the arena follows.
    void processPvpResult(bool isRival, int opponentLeaderCharacterId, parameter::user::BattleLog* log, scene::Battle* battle,
                          const std::vector<ActiveBoosterType>& boosters, std::function<void()> then);

    // Whatever fails, the player can leave.
    void onGotBattleResultApiError(ApiBase* request, const std::function<void()>& then);
};

}  // namespace talvek::parts
