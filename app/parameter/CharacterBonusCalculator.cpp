#include "app/parameter/CharacterBonusCalculator.h"

#include "app/parameter/master/Data.h"
#include "app/parameter/user/BattleCharacter.h"

namespace talvek::parameter {

int32_t CharacterBonusCalculator::getEvaluationPoint(const user::BattleCharacterData* character) {
    using master::BattleStatusType;
    const master::Data* data = master::Data::getInstance();
    int32_t points = 0;
    for (int type = int(BattleStatusType::HP); type <= int(BattleStatusType::EFFECT_HIT_RATE); ++type) {
        const BattleStatusType status = BattleStatusType(type);
        const master::ProduceBattleStatusRank* rank = data->findProduceBattleStatusRank(status, character->getStatus(status));
        if (rank) points += rank->assessmentPoint;
    }
    for (const user::BattleCharacterSkill& entry : character->skills)
        if (entry.skill && entry.skill->skillType != master::Skill::TYPE_LEADER)
            points += data->findSkillAssessmentPoint(entry.skill->skillId, entry.skillLevel);
    return points;
}

bool CharacterBonusCalculator::getMinProduceTotalRank(master::ProduceTotalRank* rank) {
    const auto& rows = master::Data::getInstance()->getProduceTotalRanks();
    if (!rank || rows.empty()) return false;
    *rank = rows.front();
    return true;
}

bool CharacterBonusCalculator::getMaxProduceTotalRank(master::ProduceTotalRank* rank) {
    const auto& rows = master::Data::getInstance()->getProduceTotalRanks();
    if (!rank || rows.empty()) return false;
    *rank = rows.back();
    return true;
}

}  // namespace talvek::parameter
