#pragma once

#include <memory>
#include <set>
#include <vector>

#include "app/parameter/Tower.h"
#include "app/scene/SceneBase.h"

namespace talvek {

namespace parts {
class BattlePreparation;
class TipsLoading;
class TowerMap;
}  // namespace parts

namespace scene {

// The tower of the challenge quest: its map over a background that moves along, and the preparation of a floor's battle.
class QuestChallenge : public Base {
public:
    using Quest = parameter::tower::Quest;

    struct Argument : RefCounted {
        // The one whose next floor has just opened. It is shown once.
        const parameter::master::ChallengeQuest* quest = nullptr;
    };

    QuestChallenge();
    ~QuestChallenge() override;

    void update(float seconds) override;
    void onEnter() override;
    void onExit() override;

    virtual void stateInit(float seconds);
    virtual void stateIdle(float seconds);

private:
    using State = void (QuestChallenge::*)(float seconds);

    // --- Set-up
    // Whether nothing is left to wait for.
    bool downloadPackages();
    void initLayout();
    void activateEvent();
    void showFirstQuest();

    // --- The map
    void changeQuest(Quest* quest, bool animated);
    void switchDifficulty();
    void collectFriends();
    void showUsageRanking();

    // --- A floor
    void setupBattlePreparation(int floor);
    void fillPreparation(int floor);
    void closePreparation();
    bool decide(int floor);
    void setDecided(bool isDecided);
    void passStartGate(int floor);
    void startBattle(int floor);

    State _state = &QuestChallenge::stateInit;
    std::set<std::string> _packages;
    bool _waitingDownload = false;
    parts::TipsLoading* _loading = nullptr;

    std::vector<std::unique_ptr<Quest>> _quests;
    Quest* _currentQuest = nullptr;
    parts::TowerMap* _map = nullptr;

    parts::BattlePreparation* _preparation = nullptr;
    SceneNode* _dimmer = nullptr;
    parameter::tower::Enemies _enemies;
    // What the battle still waits for, of the server's answer and the end of the animation.
    int _pendingStart = 0;
};

}  // namespace scene
}  // namespace talvek
