/*
 * Turns the server's answer into the records of a profile. The single values are read in the
 * initialisers, the lists are filled in the body, and sorting comes last, once they are complete.
 * `std::sort` may swap entries that compare equal.
 */
#include "app/api/user/ProfileRecords.h"

#include <algorithm>

namespace talvek::api {

namespace {
constexpr int HIGHEST_RARITY = 5;
}  // namespace

ProfileRecords::ProfileRecords(const VariantMap& answer)
    : championshipTitle(answer.at("pvpEventTitle").asString()),
      followerCount(answer.at("followerCount").asInt()),
      pvpRank(answer.at("pvpRank").asInt()),
      pvpRate(answer.at("pvpRate").asInt()),
      championshipRank(answer.at("pvpEventRank").asInt()),
      championshipPoints(answer.at("pvpEventPoint").asInt()) {
    // Without the key `guild` stays empty, which marks a player without guild data.
    if (answer.has("guildBasicInfo")) guild.emplace().convertFromMap(answer.at("guildBasicInfo").asMap());

    for (const VariantValue& entry : answer.at("pvpResults").asVector()) {
        const VariantMap& map = entry.asMap();
        pvpResults.push_back({map.at("event").asInt() != 0, map.at("maxRank").asInt(), map.at("lastRank").asInt(),
                              map.at("maxWinStreakCount").asInt(), map.at("totalWinCount").asInt()});
    }
    for (const VariantValue& entry : answer.at("trainerSkills").asVector()) {
        const int starCount = entry.asMap().at("sk").asInt();
        // Skills outside one to five stars are left out: 0 or 6 would be dropped, 5 is kept.
        if (starCount >= 1 && starCount <= HIGHEST_RARITY)
            trainerSkills.push_back({{}, starCount, entry.asMap().at("l").asInt()});
    }
    for (const VariantValue& entry : answer.at("battleCharacterDistributions").asVector())
        distributions.push_back({entry.asMap().at("r").asInt(), entry.asMap().at("c").asInt()});

    // `false` sorts before `true`, so ordinary results come before those of an event.
    std::sort(pvpResults.begin(), pvpResults.end(), [](const auto& a, const auto& b) { return a.event < b.event; });
    std::sort(trainerSkills.begin(), trainerSkills.end(), [](const auto& a, const auto& b) { return a.starCount < b.starCount; });
    // The other way round from the lists above: ranks 3, 5, 4 become 5, 4, 3.
    std::sort(distributions.begin(), distributions.end(), [](const auto& a, const auto& b) { return a.rank > b.rank; });
}

}  // namespace talvek::api
