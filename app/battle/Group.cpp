/*
 * Sorts a side into living and fallen by asking its members at each call, so no list here can go
 * stale.
 */
#include "app/battle/Group.h"

#include "app/battle/Lists.h"

namespace talvek::battle {

bool Group::hasAliveMember() const { return std::any_of(members.begin(), members.end(), std::mem_fn(&FighterState::isAlive)); }

Fighters Group::getAliveMembers() const { return filtered(members, std::mem_fn(&FighterState::isAlive)); }

Fighters Group::getDeadMembers() const { return filtered(members, std::not_fn(&FighterState::isAlive)); }

FighterState* Group::pickSpeaker() const {
    const Fighters alive = getAliveMembers();
    // With nobody alive, the fallen are drawn from instead.
    return pickRandom(alive.empty() ? members : alive);
}

}  // namespace talvek::battle
