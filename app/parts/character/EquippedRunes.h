#pragma once

#include <functional>

#include "app/parameter/user/BattleCharacter.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Shows the runes of a fighter in the layout's thumbnails "_rune0" to "_rune5". A tap on one opens it; an own one can be enhanced
// or taken off from there, after which `onChanged` gets the fighter, if the layout still lives.
void showEquippedRunes(BuilderNode* layout, const parameter::user::BattleCharacter& fighter,
                       const std::function<void(const parameter::user::BattleCharacter* fighter)>& onChanged);

}  // namespace talvek::parts
