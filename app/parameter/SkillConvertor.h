#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek::parameter {

// How many players use a skill.
struct SkillRanking {
    float useRate = 0;
    int32_t skillId = 0;
    int32_t rank = 0;
};

// What the ranking of skills shows.
class SkillConvertor {
public:
    static std::vector<SkillRanking> getSkillRankingList(const VariantVector& rows);
    // The characters who have the skill from the start or can learn it in a produce run. Only neighbouring repetitions
    // are left out.
    static std::vector<int32_t> getCharacterIdListFromSkillId(int32_t skillId);
};

}  // namespace talvek::parameter
