#pragma once

#include <list>

#include "app/battle/FighterState.h"

namespace talvek::battle {

class Fight;

// Whose turn it is: the gauges that fill, the turns that are given out of order, and what begins a turn.
class TurnOrder {
public:
    static constexpr float GAUGE_INCREMENT_SECONDS = 1.f / 30;
    static constexpr float GAUGE_MAX = 100;

    struct Turn {
        FighterState* owner = nullptr;
        // Did not come by the gauge.
        bool isQueued = false;
        // As the turn began: a stun that ends with this turn still costs it.
        bool canAction = false;
        FighterState* provoker = nullptr;
        // Seconds that a script has the choice of the skill wait.
        float selectDelay = 0;
    };

    explicit TurnOrder(Fight& fight) : _fight(fight) {}

    void startRound() { _tickRemainder = GAUGE_INCREMENT_SECONDS; }
    // At most one tick, however long the frame was.
    void progressGauges(float seconds);
    // False for one who waits for a turn already.
    bool obtainTurn(FighterState* fighter);
    // Makes the next turn the current one; false while nobody's has come.
    bool takeNextTurn();
    // False when a status effect has killed the owner.
    bool beginTurn();
    // The owner's taunt passes to the turn.
    void takeProvoker();
    void tryExtraTurn(FighterState& performer);
    // Forgets all fighters, or those of one side.
    void clear();
    void forget(int side);

    Turn current;
    // From the start of a turn until its own skill has ended: only then do hits arm counter attacks.
    bool inTurn = false;

private:
    FighterState* takeQueued();
    FighterState* findFullGauge() const;

    Fight& _fight;
    std::list<FighterState*> _turnQueue;
    float _tickRemainder = GAUGE_INCREMENT_SECONDS;
};

}  // namespace talvek::battle
