#pragma once

#include "app/parameter/master/QuestTables.h"
#include "app/parts/BuilderPart.h"

// The ways into the rankings of which characters and skills clear a floor most.
namespace talvek::parts {

// A button for each extra area, which opens the rankings of its upper floors.
class SkillRankingTopContainer : public BuilderPart {
public:
    static SkillRankingTopContainer* create() { return make<SkillRankingTopContainer>(); }
    // In a popup of its own.
    static void openPopup();
    bool init() override;

    // Opens nothing for an area that is missing or has no upper floors.
    static void showPopup(int questAreaId);
};

// The rankings of every tenth floor in the upper half of the tower.
void showChallengeUsageRanking(int challengeQuestId, parameter::DifficultyType difficulty);

}  // namespace talvek::parts
