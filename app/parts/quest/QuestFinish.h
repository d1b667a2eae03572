#pragma once

#include <list>
#include <memory>
#include <string>

#include "app/parameter/user/Reward.h"
#include "engine/base/Variant.h"

namespace talvek {
class ApiBase;
}
namespace talvek::scene {
class Battle;
}

// What the ends of battles in quests and in the tower have in common.
namespace talvek::parts {

using QuestRewards = std::list<std::unique_ptr<parameter::user::Reward>>;

// The answer has one, or a list of them.
QuestRewards readFirstClearRewards(const VariantMap& answer);
// False when one of them did not fit.
bool creditRewards(const QuestRewards& rewards);
// A report that is refused or given up leads to this scene.
void leaveOnFailure(scene::Battle* battle, ApiBase* request, const std::string& sceneName);

}  // namespace talvek::parts
