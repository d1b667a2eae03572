#pragma once

#include <functional>

#include "engine/base/Math.h"
#include "lib/Names.h"

namespace talvek::parts {
class BattleCharacter;
}

// How fighters move between their skills.
namespace talvek::scene::motions {

// On the fighter's own clock.
void after(float seconds, parts::BattleCharacter& fighter, std::function<void()> function);
void standOrLie(parts::BattleCharacter& fighter);
// As soon as the motion that it plays now has ended.
void returnToIdle(parts::BattleCharacter& fighter);
// From behind, to its base.
void runIn(parts::BattleCharacter& fighter);
void runTowards(parts::BattleCharacter& fighter, const Vec3& goal);

}  // namespace talvek::scene::motions
