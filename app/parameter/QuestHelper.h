#pragma once

#include "app/parameter/master/QuestTables.h"

namespace talvek::parameter {

// Which quests are open to the player, and which of them are news.
class QuestHelper {
public:
    static bool isQuestAreaReleased(const master::QuestArea* area);
    static bool isQuestAreaReleased(const master::QuestArea* area, DifficultyType difficulty);
    static bool isQuestStageReleased(const master::QuestStage* stage);
    static bool isAreaCleared(const master::QuestArea* area, DifficultyType difficulty);
    // Of the event's areas that are open now.
    static bool isLastAreaChallengable(int eventId);
    static bool isLastAreaCleared(int eventId);

    // Whether the area has awakening rewards that the player hasn't seen.
    static bool isQuestRewardAwakenNew(const master::QuestArea* area);
    static bool isQuestRewardAwakenNewByType(master::QuestArea::Type type);
    // The player has seen them.
    static void updateQuestAwakenRewardNew(const master::QuestArea* area);

    // What the map has told: up to which area of the story it has shown the openings, and what the clears brought; and which
    // areas of an event have opened. Those of events are remembered for one event.
    static int getLastReleasedAreaId();
    static void setLastReleasedAreaId(int questAreaId);
    static int getLastClearedAreaId();
    static void setLastClearedAreaId(int questAreaId);
    static std::vector<int> getLastReleasedEventAreaIds();
    static void setLastReleasedEventAreaIds(const std::vector<int>& questAreaIds);
    // After a download. On a device without these notes nothing old is news. Event areas that are locked again will be.
    static void compareToldAreas();
};

}  // namespace talvek::parameter
