/*
 * Builds the people met in a run as the subclass that fits their role, and works out evaluation,
 * rank and verdict for them. `create` checks the chain of pointers that the constructor and the
 * getters follow unchecked, so it is the way in for records that may be incomplete. The record is
 * not owned and must outlive the object.
 */
#include "app/parameter/produce/AcquaintanceCharacter.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"

namespace talvek::parameter::user {

namespace {

// The share of the highest evaluation at which each rank from 1 begins.
constexpr float RANK_SHARES[] = {0.2f, 0.4f, 0.6f, 0.75f, 1.0f};

}  // namespace

// Follows `record->master->characterGroup` at once, so none of them may be null here. The first
// evaluation is taken as given, without limits.
AcquaintanceCharacter::AcquaintanceCharacter(const ProduceCharacter* record, int32_t firstEvaluation)
    : evaluation(firstEvaluation), character(record), nickname(record->master->characterGroup->nickname) {}

std::unique_ptr<AcquaintanceCharacter> AcquaintanceCharacter::create(const ProduceCharacter* record, int32_t firstEvaluation) {
    if (!record || !record->master || !record->master->characterGroup) return nullptr;
    switch (record->master->characterGroup->roleType) {
        case RoleType::PLAYABLE: return std::make_unique<Teammate>(record, firstEvaluation);
        case RoleType::MASTER: return std::make_unique<Master>(record, firstEvaluation);
        case RoleType::JUDGE: return std::make_unique<Judge>(record, firstEvaluation);
    }
    // Reached for a role outside the three cases.
    return nullptr;
}

bool AcquaintanceCharacter::isUniqueMobCharacter() const { return thisRun::whole().isUniqueMobCharacter(getCharacterId()); }

bool AcquaintanceCharacter::isUniqueMobCharacterGroup() const {
    return thisRun::whole().isUniqueMobCharacterGroup(getCharacterGroupId());
}

// `value` is the new total, not a change. From 110, a value of 125.5 with a `max` of 120 sets 120
// and returns 10. Fractions are cut off, so 37.9 becomes 37.
int32_t AcquaintanceCharacter::adjustEvaluation(float value, float max) {
    const int32_t before = evaluation;
    evaluation = int32_t(std::max(0.0f, std::min(value, max)));
    return evaluation - before;
}

EvaluationRank AcquaintanceCharacter::getEvaluationRankByValue() const {
    const float share = float(evaluation) / getMaxEvaluation();
    return EvaluationRank(
        std::count_if(std::begin(RANK_SHARES), std::end(RANK_SHARES), [=](float from) { return share >= from; }));
}

// The pointer leads into `battleSkillList`, so do not keep it across `addSkill`, which can move
// the entries.
BattleCharacterSkill* Teammate::findBattleSkillBySkillId(int32_t skillId) {
    for (BattleCharacterSkill& entry : battleSkillList)
        if (entry.skill && entry.skill->skillId == skillId) return &entry;
    return nullptr;
}

const master::ProduceObservation* Judge::getProduceObservation(const master::Style* style) const {
    const master::ProduceObservation* best = nullptr;
    // Keeps the highest threshold not above the evaluation: with 0, 50 and 100, an evaluation of
    // 70 picks 50. Among equal thresholds the first stays.
    for (const auto* row : rules().getProduceObservationPtrListByStyleType(style))
        if (row->minAssessmentPoint <= evaluation && (!best || row->minAssessmentPoint > best->minAssessmentPoint)) best = row;
    return best;
}

}  // namespace talvek::parameter::user
