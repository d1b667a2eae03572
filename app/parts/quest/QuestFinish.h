#pragma once

#include <string>
#include <vector>

#include "app/api/quest/QuestAnswers.h"
#include "app/parameter/BattleResult.h"

namespace talvek::parameter::master {
class QuestStage;
}

namespace talvek::parts {

// Reports the battle, books the answer and shows the result in the battle's scene.
void finishQuestBattle(scene::Battle* battle, const parameter::master::QuestStage* stage, bool isFirstPlay,
                       const std::vector<ActiveBoosterType>& boosters);
// For the ends of battles in the tower, too. False when one of them did not fit.
bool creditRewards(const api::QuestRewards& rewards);

// In the player's store: the difficulty in which the area was last won.
std::string getStageDifficultyKey(int questAreaId);

}  // namespace talvek::parts
