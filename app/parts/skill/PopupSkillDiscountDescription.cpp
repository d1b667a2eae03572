/*
 * Shows a skill discount's cell with its description below, in a small popup with one button. The
 * cell inside would open this same popup when tapped, so init gives it a callback that does
 * nothing.
 */
#include "app/parts/skill/PopupSkillDiscountDescription.h"

#include "app/parts/skill/CellDiscountSkill.h"

namespace talvek::parts {

bool PopupSkillDiscountDescription::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::One, "ccbi/parts/popup/PopupSkillDiscountDescription.ccbi")) return false;
    auto* const cell = content()->getVariableAs<CellDiscountSkill*>("_skillDiscount");
    // Failing here lets setSkillDiscount use the cell without a check.
    if (!ASSERTED(cell)) return false;
    // What it would tell stands here already.
    cell->tapCallback = [](CellDiscountSkill*, Touch*) {};
    setTitle("비법 상세설명");
    setButton(ButtonType::Center, ButtonSprite::Confirm);
    return true;
}

// Needs a discount that isn't null, since its description is read here directly.
void PopupSkillDiscountDescription::setSkillDiscount(const parameter::master::SkillDiscount* skillDiscount) {
    content()->getVariableAs<CellDiscountSkill*>("_skillDiscount")->setup(skillDiscount);
    content()->setLabelText("_description", skillDiscount->description);
}

}  // namespace talvek::parts
