#pragma once

#include <cstdint>
#include <functional>

#include "app/parts/BuilderPart.h"

namespace engine {
class ControlSlider;
}

namespace talvek::parts {

class ChampionshipNextRankGauge;

// The championship's main panel: its dates, the player's standing, arena points, winning streak and tickets, and the buttons
// to all else. It follows the clock by itself.
class ChampionshipTop : public BuilderPart {
public:
    static ChampionshipTop* create() { return make<ChampionshipTop>(); }
    bool init() override;

    // `onBattle` only while the matches run.
    std::function<void()> onBattle, onArena, onGacha, onEditDefense, onReturn, onRank, onReward, onInfo;

    void setRank(int rank);
    void setPoint(int eventId, int points);
    void setConsecutiveVictorysCount(int eventId, int winCount, int64_t bonusEndTime);
    // An item of 0 leaves the icon as it is.
    void setTicket(int count, int itemId);
    // After rank and points, which it blanks before the start.
    void setPeriod(int64_t start, int64_t end);
    void setEndPeriod(int64_t time);
    void updateGiftCount();
    void updateSecondEnergyView();

    // What the winning streak adds now, 0.1 being 10 percent.
    float hpBonus = 0, attackBonus = 0;

    void update(float seconds) override;

private:
    void setupHandler() override;
    void openBattleLog();
    void updateBonus();
    void updatePeriod();

    ChampionshipNextRankGauge* _gauge = nullptr;
    engine::ControlSlider* _energyGauge = nullptr;
    BuilderNode* _bonusNode = nullptr;
    int _eventId = 0, _points = 0;
    int _ticketCount = 0, _ticketItemId = 0;
    int64_t _bonusEndTime = 0, _periodStart = 0, _periodEnd = 0;
    bool _isInPeriod = false;
};

// Tells that no matches run now.
void showChampionshipClosed(const std::function<void()>& onClosed = nullptr);

}  // namespace talvek::parts
