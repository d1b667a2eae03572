/*
 * Small helpers for one run of a skill, which note the fighters involved, apply its charge and
 * look up its corrections.
 */
#include "app/battle/PerformSkill.h"

#include "app/battle/Lists.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::battle {

PerformSkill::PerformSkill() = default;
PerformSkill::~PerformSkill() = default;

void PerformSkill::addInvolvedTarget(FighterState* fighter) {
    // Each side has its own list, in the order of first touch and without repeats.
    Fighters& involved = involvedTargets[fighter->_side];
    if (!contains(involved, fighter)) involved.push_back(fighter);
}

void PerformSkill::applyChargeTurns() {
    if (!skipCharge) data->applyChargeTurns();
}

void PerformSkill::correct(CorrectionType type, const std::function<void(float)>& function) const {
    // Each matching correction is passed on singly; adding them up is left to the function.
    for (const auto* const correction : findCorrections(data->master->skillId, data->level, type))
        function(correction->effectValue);
}

std::vector<const parameter::master::SkillCorrection*> PerformSkill::findCorrections(int skillId, int level,
                                                                                     CorrectionType type) {
    // The cast needs both enumerations to agree in their numbers, whatever the names.
    return rules().findSkillCorrections(skillId, level, static_cast<parameter::master::SkillCorrection::EffectType>(type));
}

}  // namespace talvek::battle
