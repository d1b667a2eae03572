/*
 * Looks up a skill by its id and writes its card, element, type, description and turns into the
 * popup's layout. An unknown id leaves the layout untouched.
 */
#include "app/parts/skill/SkillDetailSimpleContainer.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/skill/SkillCell.h"
#include "lib/Assert.h"

namespace talvek::parts {

void SkillDetailSimpleContainer::setSkillId(int skillId) {
    const auto* const skill = rules().findSkill(skillId);
    if (!ASSERTED(skill)) return;
    if (auto* const cell = layout()->getVariableAs<SkillCell*>("skillCell")) {
        cell->setSkillInfo(skill, 0);
        // A tap on the cell would otherwise open the detailed popup on top of this one.
        cell->setTouchEnable(false);
    }
    if (skill->element) layout()->setSpriteTexture("elementIcon", skill->element->imagePath);
    if (skill->style) layout()->setLabelText("typeName", "%s타입", skill->style->name.c_str());
    layout()->setLabelText("skillDetail", skill->description);
    layout()->setLabelText("turn", "%d턴", skill->turnCount);
}

}  // namespace talvek::parts
