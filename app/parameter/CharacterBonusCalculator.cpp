/*
 * Rates a character by looking values up in the rule tables. A status value finds the grade it
 * reaches, grades and skills add up to evaluation points, and points find a total rank. The
 * searches for a reached row start at the end of a table, which relies on its rows standing in
 * rising order of their minimum. Nothing is kept between calls.
 */
#include "app/parameter/CharacterBonusCalculator.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/BattleCharacter.h"
#include "lib/StringUtil.h"

namespace talvek::parameter {

namespace {

// With minimums of 0, 100 and 200, a value of 150 passes over the last row and stops at 100. A
// value under all the minimums gives null.
template <class Row, class Test>
const Row* findLast(const std::vector<Row>& rows, Test test) {
    const auto found = std::find_if(rows.rbegin(), rows.rend(), test);
    return found != rows.rend() ? &*found : nullptr;
}

const master::ProduceBattleStatusRank* findStatusRank(master::BattleStatusType type, float value) {
    return findLast(rules().getProduceBattleStatusRanks(),
                    [=](const auto& row) { return row.battleStatusType == type && row.minValue <= value; });
}

// The result tells only that there was a target: a missing row leaves it untouched and still gives
// true.
template <class Row>
bool copyTo(Row* target, const Row* row) {
    if (target && row) *target = *row;
    return target != nullptr;
}

}  // namespace

bool CharacterBonusCalculator::getProduceBattleStatusRank(master::BattleStatusType type, float value,
                                                          master::ProduceBattleStatusRank* rank) {
    return copyTo(rank, findStatusRank(type, value));
}

bool CharacterBonusCalculator::getMinProduceBattleStatusRank(master::BattleStatusType type,
                                                             master::ProduceBattleStatusRank* rank) {
    const auto& rows = rules().getProduceBattleStatusRanks();
    return copyTo(rank, master::findFirst(rows, [=](const auto& row) { return row.battleStatusType == type; }));
}

int32_t CharacterBonusCalculator::getMaxProduceBattleStatusValue(master::BattleStatusType type) {
    const VariantValue text = rules().getConfigValue(master::Config::Type::MAX_PRODUCE_BATTLE_STATUSES);
    const std::vector<int> values = StringUtil::splitToInt(text.asString(), ',');
    // Type 1 reads the first number of the list. A type of 0 would wrap to a huge index, which
    // gives 0 below, just as a type past the end of the list does.
    const size_t index = size_t(type) - 1;
    return index < values.size() ? values[index] : 0;
}

bool CharacterBonusCalculator::getProduceTotalRank(int32_t points, master::ProduceTotalRank* rank) {
    const auto& rows = rules().getProduceTotalRanks();
    return copyTo(rank, findLast(rows, [=](const auto& row) { return row.minAssessmentPoint <= points; }));
}

int32_t CharacterBonusCalculator::getEvaluationPoint(const user::BattleCharacterData* character) {
    using master::BattleStatusType;
    int32_t points = 0;
    // The status types from HP to EFFECT_HIT_RATE have to be numbered without gaps. A status below
    // its lowest grade adds nothing.
    for (int type = int(BattleStatusType::HP); type <= int(BattleStatusType::EFFECT_HIT_RATE); ++type) {
        const BattleStatusType status = BattleStatusType(type);
        const master::ProduceBattleStatusRank* rank = findStatusRank(status, character->getStatus(status));
        if (rank) points += rank->assessmentPoint;
    }
    for (const user::BattleCharacterSkill& entry : character->skills)
        if (entry.skill && entry.skill->skillType != master::Skill::TYPE_LEADER)
            points += rules().findSkillAssessmentPoint(entry.skill->skillId, entry.skillLevel);
    return points;
}

bool CharacterBonusCalculator::getMinProduceTotalRank(master::ProduceTotalRank* rank) {
    const auto& rows = rules().getProduceTotalRanks();
    if (!rank || rows.empty()) return false;
    *rank = rows.front();
    return true;
}

bool CharacterBonusCalculator::getMaxProduceTotalRank(master::ProduceTotalRank* rank) {
    const auto& rows = rules().getProduceTotalRanks();
    if (!rank || rows.empty()) return false;
    *rank = rows.back();
    return true;
}

}  // namespace talvek::parameter
