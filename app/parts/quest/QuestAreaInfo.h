#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/parameter/master/QuestEnemyTables.h"

namespace talvek::parts {

// Whether its stages may be cleared once more today. Those of strength balls are counted by the server.
bool hasClearsLeftToday(const parameter::master::QuestArea& area);

// The stages of an area in one difficulty, as the stage list shows them.
struct QuestAreaInfo {
    struct StageInfo {
        const parameter::master::QuestArea* area = nullptr;
        const parameter::master::QuestStage* stage = nullptr;
        // The boss alone, or the three commonest. An additional boss stays a surprise.
        std::vector<const parameter::master::QuestStageEnemy*> shownEnemies;
        const parameter::master::QuestStageEnemy* boss = nullptr;

        void setData(const parameter::master::QuestStage* newStage);
        std::string getName() const { return stage->getName(*area); }
        bool isReleased() const;
        // The stage's own clears.
        bool isUsedUp() const;
        bool isLocked() const { return !isReleased() || !hasClearsLeftToday(*area); }
        bool isPlayable() const { return !isLocked() && !isUsedUp(); }
    };

    const parameter::master::QuestArea* area = nullptr;
    parameter::DifficultyType difficulty = parameter::DifficultyType::NORMAL;
    std::vector<std::shared_ptr<const StageInfo>> stages;

    void setDifficulty(parameter::DifficultyType newDifficulty);
    // Null for a stage that is not listed.
    const StageInfo* find(const parameter::master::QuestStage* stage) const;
};

}  // namespace talvek::parts
