#include "app/api/quest/BattleReport.h"

#include <algorithm>
#include <limits>
#include <map>

#include "app/parameter/CharacterBonusCalculator.h"
#include "app/parameter/master/Data.h"

namespace talvek::api::battle_report {

namespace {

using parameter::CharacterBonusCalculator;
using parameter::master::ProduceTotalRank;
using parameter::master::Skill;
using Entry = scene::BattleRecords::EntryCharacter;

const std::vector<std::shared_ptr<Entry>>& membersOf(const scene::BattleResult& result) {
    static const std::vector<std::shared_ptr<Entry>> NOBODY;
    return result.argument ? result.argument->party.members : NOBODY;
}

// The player's own fighters fall too, in any of the parties. Enemies of the game's tables have no id.
bool isOfParty(const scene::BattleResult& result, const Entry& entry) {
    if (!result.argument || entry.userBattleCharacterId == 0) return false;
    const auto hasEntry = [&entry](const scene::BattleRecords::Party& party) {
        return std::any_of(party.members.begin(), party.members.end(), [&entry](const auto& member) {
            return member->userBattleCharacterId == entry.userBattleCharacterId && member->userId == entry.userId;
        });
    };
    const auto& parties = result.argument->partyList;
    return hasEntry(result.argument->party) || std::any_of(parties.begin(), parties.end(), hasEntry);
}

}  // namespace

VariantMap partyEntry(int number, const parameter::user::BattleCharacter& character) {
    return {{"ii", number}, {"ui", character.userId}, {"ubci", character.userBattleCharacterId}};
}

VariantVector party(const scene::BattleResult& result) {
    VariantVector list;
    for (const auto& member : membersOf(result)) list.emplace_back(partyEntry(int(list.size()) + 1, *member));
    return list;
}

VariantVector characterIds(const scene::BattleResult& result) {
    VariantVector list;
    for (const auto& member : membersOf(result))
        if (member->master) list.emplace_back(member->master->characterId);
    return list;
}

VariantVector skills(const scene::BattleResult& result, SkillOrder order) {
    std::vector<std::pair<const Skill*, int>> counts;
    for (const auto& member : membersOf(result)) {
        for (const auto& learned : member->skills) {
            if (!learned.skill) continue;
            const auto found =
                std::find_if(counts.begin(), counts.end(), [&](const auto& count) { return count.first == learned.skill; });
            if (found != counts.end())
                ++found->second;
            else
                counts.emplace_back(learned.skill, 1);
        }
    }
    // The rows lie in memory as in their table.
    if (order == SkillOrder::TABLE) std::sort(counts.begin(), counts.end());
    VariantVector list;
    for (const auto& [skill, count] : counts) list.emplace_back(VariantMap{{"si", skill->skillId}, {"c", count}});
    return list;
}

VariantVector defeatedEnemies(const scene::BattleResult& result) {
    using Limits = std::numeric_limits<int>;
    return defeatedEnemies(result, Limits::min(), Limits::max());
}

VariantVector defeatedEnemies(const scene::BattleResult& result, int minRank, int maxRank) {
    std::map<int, int> counts;
    for (const Entry& entry : result.defeatedEntries)
        if (entry.rank >= minRank && entry.rank <= maxRank && !isOfParty(result, entry)) ++counts[entry.rank];
    VariantVector list;
    for (const auto& [rank, count] : counts) list.emplace_back(VariantMap{{"r", rank}, {"c", count}});
    return list;
}

VariantVector defeatedProducedEnemies(const scene::BattleResult& result) {
    ProduceTotalRank lowest, highest;
    CharacterBonusCalculator::getMinProduceTotalRank(&lowest);
    CharacterBonusCalculator::getMaxProduceTotalRank(&highest);
    return defeatedEnemies(result, lowest.rank, highest.rank);
}

VariantMap drops(const scene::BattleResult& result) {
    const scene::BattleRecords::Reward& reward = result.reward;
    return {{"fe", reward.fe}, {"c", reward.coin}, {"sb", reward.strengthBall}, {"fg", reward.fg}};
}

}  // namespace talvek::api::battle_report
