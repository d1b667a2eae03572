#pragma once

#include <list>
#include <memory>
#include <optional>
#include <string>

#include "app/parameter/user/Reward.h"
#include "engine/base/Variant.h"

namespace talvek::api {

using QuestRewards = std::list<std::unique_ptr<parameter::user::Reward>>;

// What the answer to a battle's end holds, in a quest or in the tower. Nothing of it is booked yet.
struct QuestEnd {
    struct ThemeEventPoints {
        int eventId, gained, total;
    };

    QuestRewards firstClearRewards;
    // Null for none.
    std::unique_ptr<parameter::user::Reward> drop, additionalFirstClearReward, themeEventReward;
    std::optional<ThemeEventPoints> themeEventPoints;
    // How often the boost quests can still be cleared.
    std::optional<int> boostClearsLeft;
    // For `QuestFinish::applyUserState`.
    VariantMap userState;
    // Empty for none.
    VariantMap loseAdvice;
};
QuestEnd readQuestEnd(const VariantMap& answer);

}  // namespace talvek::api
