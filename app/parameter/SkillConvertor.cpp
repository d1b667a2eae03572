/*
 * Turns the server's ranking rows into structs, in the order received and without sorting by
 * `rank`, reading each key without a fallback. A skill's characters come straight from the rule
 * tables.
 */
#include "app/parameter/SkillConvertor.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::parameter {

std::vector<SkillRanking> SkillConvertor::getSkillRankingList(const VariantVector& rows) {
    std::vector<SkillRanking> ranking;
    ranking.reserve(rows.size());
    for (const VariantValue& value : rows) {
        const VariantMap& row = value.asMap();
        ranking.push_back({row.at("useRate").asFloat(), row.at("skillId").asInt(), row.at("rank").asInt()});
    }
    return ranking;
}

std::vector<int32_t> SkillConvertor::getCharacterIdListFromSkillId(int32_t skillId) {
    return rules().findCharacterIdsBySkill(skillId);
}

}  // namespace talvek::parameter
