#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/parameter/GuildBasicInfo.h"
#include "app/parameter/UserRecords.h"

namespace talvek::api {

// What the server tells of a player for the profile, in the order in which it is shown.
struct ProfileRecords {
    explicit ProfileRecords(const VariantMap& answer = {});

    std::optional<parameter::GuildBasicInfo> guild;
    std::vector<parts::PvpResult> pvpResults;
    std::vector<parts::TrainerSkillData> trainerSkills;
    std::vector<parts::BattleCharacterDistribution> distributions;
    // The layout of the title won in a championship; empty without one.
    std::string championshipTitle;
    // Only of the player's own.
    int followerCount, pvpRank, pvpRate, championshipRank, championshipPoints;
};

}  // namespace talvek::api
