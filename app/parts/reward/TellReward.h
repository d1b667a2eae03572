#pragma once

#include <functional>

#include "app/parts/battleResult/BattleResultPopups.h"

namespace talvek::parameter::user {
class Reward;
}

// Shows what the player has got, after it was booked. `done` is called when he has seen it.
namespace talvek::parts {

// Any reward. A rune may be sold at once. `toldLater` is as in `BattleResultGetItem`.
void tellReward(const parameter::user::Reward& reward, BattleResultGetItem::DropType drop, const std::function<void()>& done,
                int64_t toldLater = 0);
// The player's new level, if it is one.
void tellLevelup(int levelBefore, int levelAfter, const std::function<void()>& done);

}  // namespace talvek::parts
