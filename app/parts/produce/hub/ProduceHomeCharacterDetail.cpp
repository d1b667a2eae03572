/*
 * Puts a battle character's skills into four cells and its statuses into a graph. `setup` copies
 * the record, and the two fillers then read that copy, so neither can run before it. The cells'
 * tap handlers hold skill entries of their own.
 */
#include "app/parts/produce/hub/ProduceHomeCharacterDetail.h"

#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/character/BattleCharacterParameterGraph.h"
#include "app/parts/skill/SkillCellMini.h"
#include "app/parts/skill/SkillRankingSkillDetailContainer.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

constexpr const char* SKILL_CELLS[] = {"_skill1", "_skill2", "_skill3", "_skill4"};

bool isShownSkill(const parameter::user::BattleCharacterSkill& owned) {
    return owned.skill->skillType != parameter::master::Skill::TYPE_LEADER;
}

}  // namespace

void ProduceHomeCharacterDetail::setup(const parameter::user::BattleCharacter* character) {
    if (!ASSERTED(character)) return;
    _character = std::make_shared<parameter::user::BattleCharacter>(*character);
    setSkills();
    setGraph();
}

void ProduceHomeCharacterDetail::setSkills() {
    auto next = _character->skills.begin();
    for (const char* const member : SKILL_CELLS) {
        auto* const cell = getVariableAs<SkillCellMini*>(member);
        cell->reset();
        cell->_tapCallback = nullptr;
        // The search resumes after the last skill shown, so a leader skill uses up no cell:
        // leader, A, B fills cells one and two, and the other two stay reset.
        next = std::find_if(next, _character->skills.end(), isShownSkill);
        if (next == _character->skills.end()) continue;
        cell->setSkillInfo(next->skill);
        cell->_tapCallback = [owned = *next++](Control*, Control::EventType) {
            SkillRankingSkillDetailContainer::openPopup(owned.skill, owned.skillLevel);
        };
    }
}

void ProduceHomeCharacterDetail::setGraph() {
    auto* const graph = getVariableAs<BattleCharacterParameterGraph*>("_graph");
    // The graph gets a bare pointer into `_character`, so a new copy must be followed by this
    // call.
    graph->_battleCharacter = _character.get();
    graph->setBaseStatus();
    graph->setTargetStatus();
}

}  // namespace talvek::parts
