#pragma once

#include <map>
#include <memory>
#include <vector>

#include "app/api/pvp/ApiPvp.h"
#include "app/scene/SceneBase.h"

namespace talvek {

class BuilderNode;

namespace parameter::master {
class PvpEnemyGroup;
class PvpTitle;
}  // namespace parameter::master

namespace parts {
class BattlePreparation;
class CommonEnergyHeader;
class HomeHeader;
class PvpArena;
class PvpSearch;
class TutorialMask;
}  // namespace parts

namespace scene {

// The arena: the player's place and title, and the ways to league battles, skill tests against rivals, the defence, the log, the
// ranking and the rewards. The battles begin in pvp/PvpTopBattle.cpp; the first visit is guided by pvp/PvpTopTutorial.cpp.
class PvpTop : public Base {
public:
    struct Argument : RefCounted {
        bool openRivalList = false;
    };
    enum class ScreenType { None, Top, DefenseDeck, LeaguePreparation, RivalList, RivalPreparation };

    PvpTop();
    ~PvpTop() override;
    bool init() override;
    void onEnter() override;
    bool hasRoomForNews() const override { return _screenType == ScreenType::Top && !_tutorialMask; }

private:
    using BattleArgument = RefPtr<BattleRecords::Argument>;
    using BattleLog = std::shared_ptr<parameter::user::BattleLog>;
    using Boosters = std::vector<parts::ActiveBoosterType>;

    // --- The top screen.
    void setupButtons();
    void setBackGround();
    void addHeaders();
    void updateVisible(ScreenType type);
    void updateUserInfo();
    void showUserInfo();
    void setPvpTitleInfo(const parameter::master::PvpTitle* title);
    // While the week is counted the arena is closed: the player is told so and sent home.
    bool isAggregateTime();
    void clickedDefenseDeckBtn();
    void clickedShowWeeklyRewardBtn();
    void clickedShowBattleLogBtn();
    void clickedShowRankingBtn();

    // --- Battles.
    void clickedUserBattleBtn();
    parts::PvpSearch* getPartsPvpSearch();
    void cancelSearch();
    void prepareLeagueBattle(const api::PvpMatching::Opponent& opponent);
    void clickedTrainingBattleBtn();
    void prepareRivalBattle(const parameter::master::PvpEnemyGroup* group, int strength);
    parts::BattlePreparation* getPartsBattlePreparation();
    // Against `_enemySlots`. Without a log it is a skill test.
    void openPreparation(const std::string& title, const BattleArgument& argument, const BattleLog& log);
    // False if nothing was sent.
    bool battleStart(const BattleArgument& argument, bool isRival, const BattleLog& log);
    void onFightStarted(const BattleArgument& argument, bool isRival, const BattleLog& log, const api::PvpFight::Start& start);
    void callbackAnimateSecondEnergy(const BattleArgument& argument, bool isRival, const BattleLog& log,
                                     const Boosters& boosters);

    // --- The first visit.
    void addTutorialMask();
    void removeTutorialMask();
    void runTutorialNovel();
    void goOnWithTutorial();
    void introduceArena();
    void pointAtFirstRival();
    void explainRewards();
    void explainDefense();

    BuilderNode* _layout = nullptr;
    parts::HomeHeader* _homeHeader = nullptr;
    parts::CommonEnergyHeader* _energyHeader = nullptr;
    parts::PvpArena* _rivalList = nullptr;
    parts::PvpSearch* _search = nullptr;
    parts::BattlePreparation* _preparation = nullptr;
    parts::TutorialMask* _tutorialMask = nullptr;
    // While it is under way.
    RefPtr<api::PvpMatching> _matchingRequest;
    std::map<int, std::shared_ptr<parameter::user::BattleCharacter>> _enemySlots;
    int _opponentLeaderCharacterId = 0;
    ScreenType _screenType = ScreenType::None;
    // The arena's state or a fight is asked for.
    bool _requesting = false;
};

}  // namespace scene
}  // namespace talvek
