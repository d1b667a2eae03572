#pragma once

#include <cstdint>
#include <vector>

#include "app/api/championship/ApiPvpEvent.h"
#include "app/api/pvp/ApiPvp.h"
#include "app/parts/pvp/PvpBattleSetup.h"
#include "app/scene/SceneBase.h"
#include "app/scene/championship/ChampionshipTopArgument.h"

namespace talvek {

namespace parameter {
class ChampionshipInfo;
}
namespace parameter::master {
class Event;
}
namespace parts {
class ChampionshipPreparation;
class ChampionshipTop;
class CommonEnergyHeader;
class HomeHeader;
class PvpArena;
}  // namespace parts

namespace scene {

// The championship: its story at the first visit, then the panel that leads to matches, skill tests, the box, the defence, the
// ranking and the rewards. The battles begin in ChampionshipTopBattle.cpp.
class ChampionshipTop : public Base {
public:
    using Argument = ChampionshipTopArgument;

    bool init() override;
    void onEnter() override;
    void onEnterTransitionDidFinish() override;

private:
    using Opponent = api::PvpEventBattleMatching::Opponent;
    using RivalGroup = parameter::master::PvpEnemyGroup;

    // --- The visit.
    void playStory();
    void createView();
    void addPanel();
    void requestTop();
    void showStanding(const api::PvpEventTop::Standing& standing);
    void presentRankUps(const std::vector<api::PvpEventTop::RankUp>& rankUps);
    void runRankupAnimation(int beforeRankId, int afterRankId, const std::vector<int64_t>& rewardGroupIds);
    void openRewardPopup(std::vector<int64_t> rewardGroupIds);
    // The way back.
    void changeScene();

    // --- Screens that take the panel's place.
    void cover(SceneNode* screen);
    void uncover(SceneNode* screen);
    void openGacha();
    void openDefenseEditor();
    void openRanking();
    void showRankingRewardPopup();
    void openHowtoPopup();

    // --- Matches.
    void requestBattleMatching(bool rematch);
    void openPreparation(const Opponent& opponent);
    void startBattle(const Opponent& opponent, parts::ChampionshipPreparation* preparation);
    void onMatchStarted(const Opponent& opponent, parts::ChampionshipPreparation* preparation,
                        const api::PvpEventBattleStart::Start& start);

    // --- Skill tests.
    void openArena();
    void openArenaPreparation(const RivalGroup* group, int strength);
    void showArenaPreparation(bool isShown);
    // False if nothing was sent.
    bool startArenaBattle(const RivalGroup* group);
    void onArenaBattleStarted(const RivalGroup* group, const api::PvpFight::Start& start);

    // Both stay as they were at the entry, even if the championship ends meanwhile.
    const parameter::ChampionshipInfo* _championshipInfo = nullptr;
    const parameter::master::Event* _event = nullptr;
    bool _isNovelJustRead = false, _isRankByDefense = true;
    int _winningStreakCount = 0;
    // As they were when the opponent was found.
    float _hpBonus = 0, _attackBonus = 0;

    // Null until the view is built.
    parts::ChampionshipTop* _championshipTop = nullptr;
    parts::HomeHeader* _header = nullptr;
    parts::CommonEnergyHeader* _energyHeader = nullptr;
    parts::PvpArena* _pvpArena = nullptr;
    parts::BattlePreparation* _battlePreparation = nullptr;
    parts::pvp::EnemySlots _testBattleEnemies;
};

}  // namespace scene
}  // namespace talvek
