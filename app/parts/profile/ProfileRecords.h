#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/parameter/GuildBasicInfo.h"
#include "app/parts/profile/UserRecords.h"

namespace talvek::parts {

// What the server tells of a player for the profile, in the order in which it is shown.
struct ProfileRecords {
    explicit ProfileRecords(const VariantMap& answer = {});

    std::optional<parameter::GuildBasicInfo> guild;
    std::vector<PvpResult> pvpResults;
    std::vector<TrainerSkillData> trainerSkills;
    std::vector<BattleCharacterDistribution> distributions;
    // The layout of the title won in a championship; empty without one.
    std::string championshipTitle;
    // Only of the player's own.
    int followerCount, pvpRank, pvpRate, championshipRank, championshipPoints;
};

}  // namespace talvek::parts
