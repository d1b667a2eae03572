#pragma once

#include "app/api/quest/QuestAnswers.h"

// What the ends of battles in quests and in the tower have in common.
namespace talvek::parts {

// False when one of them did not fit.
bool creditRewards(const api::QuestRewards& rewards);

}  // namespace talvek::parts
