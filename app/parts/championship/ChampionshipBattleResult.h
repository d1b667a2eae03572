#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "app/parameter/BattleResult.h"
#include "app/parts/BuilderPart.h"
#include "lib/cc/OneByOne.h"

namespace talvek::parameter::master {
class Event;
class PvpEventRank;
}  // namespace talvek::parameter::master

namespace talvek::parts {

class BattleResultFixedReward;
class ChampionshipNextRankGauge;

// The cut-in after a round of a match: both sides, and how it went for each.
class ChampionshipBattleRoundResult : public BuilderPart {
public:
    static constexpr auto ROUND_PICTURE = "2d/eventBase/championship/battleTop/championship_battle_text_round%d.png";

    static ChampionshipBattleRoundResult* create() { return make<ChampionshipBattleRoundResult>(); }
    bool init() override;

    // Before the sides are set.
    const parameter::master::Event* event = nullptr;
    void setPlayerInfo(const std::string& name, int battlePoint);
    void setEnemyInfo(const std::string& name, int battlePoint);
    void setRound(int round);
    // The player's.
    void setBattleResult(BattleResultType result);

    void runAnimation(std::function<void()> onFinished);

private:
    int _round = 1;
};

// The end of a match, after its answer was booked: rounds, points and rewards, then one by one a new rank, its reward, a new
// level and cleared missions. It is filled before its first cut-in ends.
class ChampionshipBattleResult : public BuilderPart {
public:
    static ChampionshipBattleResult* create() { return make<ChampionshipBattleResult>(); }
    bool init() override;

    // Begins the presentation.
    void setResult(BattleResultType result);
    // Before the points are set.
    const parameter::master::Event* event = nullptr;
    void setRoundResult(BattleResultType round1, BattleResultType round2);
    void setRank(int place);
    void setBattlePoint(int before, int after);
    void setUserLevel(int before, int after);
    void setBattleFixedReward(int firstEnergy, int coin, int strengthBall, int freeGem,
                              const std::vector<ActiveBoosterType>& boosters);
    // An item of 0 leaves the icon as it is.
    void setTicket(int count, int itemId);
    void setPvpPoint(int points);
    // 0 for none.
    int64_t rankUpRewardGroupId = 0;

    // For the first touch after all was shown.
    std::function<void()> onClose;

private:
    using Done = OneByOne::Done;

    void showGains();
    void showRankUp(const Done& done);
    void showRewardPopup(const Done& done);
    void showLevelup(const Done& done);
    void showStoryMissionClearPopup(const Done& done);
    void onFinished();

    BuilderNode* _prizes = nullptr;
    BattleResultFixedReward* _fixedReward = nullptr;
    ChampionshipNextRankGauge* _gauge = nullptr;
    const parameter::master::PvpEventRank *_rankBefore = nullptr, *_rankAfter = nullptr;
    int _levelBefore = 0, _levelAfter = 0;
    bool _isFinished = false;
};

}  // namespace talvek::parts
