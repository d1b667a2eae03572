#pragma once

#include "app/battle/FighterState.h"

namespace talvek::battle {

// One side of a fight.
struct Group {
    int side = PLAYER_SIDE;
    // In the order of their slots; the fallen stay.
    Fighters members;
    FighterState* leader = nullptr;
    Skill* leaderSkill = nullptr;
    int turnCount = 0;
    int turnCountInRound = 0;

    bool hasAliveMember() const;
    Fighters getAliveMembers() const;
    Fighters getDeadMembers() const;
    // Any that is alive, else any at all; null of an empty group.
    FighterState* pickSpeaker() const;
};

}  // namespace talvek::battle
