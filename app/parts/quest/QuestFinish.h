#pragma once

#include <string>

#include "app/api/quest/QuestAnswers.h"

namespace talvek {
class ApiBase;
}
namespace talvek::scene {
class Battle;
}

// What the ends of battles in quests and in the tower have in common.
namespace talvek::parts {

// False when one of them did not fit.
bool creditRewards(const api::QuestRewards& rewards);
// A report that is refused or given up leads to this scene.
void leaveOnFailure(scene::Battle* battle, ApiBase* request, const std::string& sceneName);

}  // namespace talvek::parts
