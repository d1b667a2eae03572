/*
 * Shows a skill's basic texts and opens a popup with its level bonuses from a button. The button's
 * handler is set once the layout is loaded, and setSkill supplies the skill that it will show.
 */
#include "app/parts/skill/SkillBasicInfo.h"

#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/skill/SkillDetail.h"
#include "app/parts/skill/SkillTexts.h"

namespace talvek::parts {

void SkillBasicInfo::onNodeLoaded(SceneNode*, NodeLoader*) {
    setHandler("_levelBonusBtn", [this] { onTappedLevelBonusBtn(); });
}

// Keeps the pointer for the button, so the skill must outlive this view. A null leaves the former
// skill in place.
void SkillBasicInfo::setSkill(const parameter::master::Skill* skill) {
    if (!ASSERTED(skill)) return;
    _skill = skill;
    showSkillTexts(this, skill, "_");
}

void SkillBasicInfo::onTappedLevelBonusBtn() const {
    // The button can be tapped before a skill is set.
    if (!_skill) return;
    auto* const detail = dynamic_cast<SkillDetail*>(createFromFile("ccbi/parts/produce/popup/PartsProduceSkillLevelDetail.ccbi"));
    if (!ASSERTED(detail)) return;
    detail->setSkillDetail(_skill);
    detail->showLevelDetail();
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Medium, PopupFrame::ButtonNum::One, detail);
    popup->setTitle("Lv.보너스확인");
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Confirm);
    popup->open();
}

}  // namespace talvek::parts
