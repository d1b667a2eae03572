/*
 * Fills a layout with the data of one skill, and leaves the drawing of the skill's cell to the
 * function that BossSkillListContainer holds.
 */
#include "app/parts/container/SkillDetailSimpleContainer.h"

#include "app/parameter/master/Data.h"
#include "app/parts/container/BossSkillListContainer.h"
#include "lib/Assert.h"

namespace talvek::parts {

void SkillDetailSimpleContainer::setSkillId(int skillId) {
    const auto* const skill = parameter::master::Data::getInstance()->findSkill(skillId);
    if (!ASSERTED(skill)) return;
    SceneNode* const cell = layout()->getVariable("skillCell");
    if (cell) call(BossSkillListContainer::s_showSkill, cell, skill, std::function<void()>());
    // Without an element or a style, that part of the layout keeps what it showed before.
    if (skill->element) layout()->setSpriteTexture("elementIcon", skill->element->imagePath);
    if (skill->style) layout()->setLabelText("typeName", "%s타입", skill->style->name.c_str());
    layout()->setLabelText("skillDetail", skill->description);
    layout()->setLabelText("turn", "%d턴", skill->turnCount);
}

}  // namespace talvek::parts
