#pragma once

#include "app/battle/FighterState.h"

namespace talvek::battle {

// What a fight shows beyond single fighters, and the little that it asks about the stage. As it is, it shows nothing.
class FightView {
public:
    virtual ~FightView() = default;

    // The turn counts already, and the owner's status effects have not had their say yet.
    virtual void onTurnCounted() {}
    // A skill begins that was not chosen for the turn.
    virtual void onReservedSkillStarted(const Skill& /*skill*/) {}
    // Every frame of a performance.
    virtual void onPerformanceProgress(FighterState& /*performer*/, float /*rate*/) {}
    // The script of somebody other than the turn's performer has ended.
    virtual void onSidePerformanceEnded(FighterState& /*performer*/) {}
    // The turn's scripts have ended, though follow-ups and counter attacks may come.
    virtual void onPerformancesEnded(FighterState& /*performer*/) {}
    // Before its script starts.
    virtual void onCounterAttack(FighterState& /*fighter*/) {}
    virtual void onCriticalHit() {}
    // Its entry still has its reward.
    virtual void onFallen(FighterState& /*fighter*/) {}

    virtual bool isCloseUp() const { return false; }
    // Degrees that the first fighter would have to turn to face the second.
    virtual float getAngle(FighterState& /*from*/, FighterState& /*to*/) const { return 0; }
};

}  // namespace talvek::battle
