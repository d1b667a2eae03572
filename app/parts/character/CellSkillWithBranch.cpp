/*
 * Fills one skill cell and picks which of two branch members is visible: index 0 shows "branch1"
 * and other indexes show "branch2", so a cell at index 3 gets "branch2".
 */
#include "app/parts/character/CellSkillWithBranch.h"

#include "app/parts/skill/SkillCell.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

bool CellSkillWithBranch::init() { return BuilderPart::init("ccbi/parts/cell/CellSkillWithBranch.ccbi"); }

void CellSkillWithBranch::setup(const parameter::master::Skill* skill, int index) {
    if (auto* const cell = layout()->getVariableAs<SkillCell*>("skillCell")) cell->setSkillInfo(skill, 0);
    showMembers(layout(), index == 0, {"branch1"});
    showMembers(layout(), index != 0, {"branch2"});
}

}  // namespace talvek::parts
