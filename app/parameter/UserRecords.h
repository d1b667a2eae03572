#pragma once

#include "app/parameter/master/SkillTables.h"

namespace talvek::parts {

// What the profile of a player says of them, row by row.

struct PvpResult {
    // Of the championship, not of the usual arena.
    bool event = false;
    int maxRank = 0;
    int lastRank = 0;
    int maxWinStreakCount = 0;
    int totalWinCount = 0;
};

struct TrainerSkillData {
    parameter::master::TrainerSkill::TrainerSkillType trainerSkillType{};
    // The rarity of the characters that it helps.
    int starCount = 0;
    int level = 0;
};

struct BattleCharacterDistribution {
    int rank = 0;
    int count = 0;
};

}  // namespace talvek::parts
