/*
 * Shows a skill on a small card in one of two ways that share the base and the name. For looking,
 * the frame is a sprite; for pressing, the same image becomes the background of a button, whose
 * handler passes the press on to _tapCallback.
 */
#include "app/parts/skill/SkillCellMini.h"

#include "app/gui/GuiUtil.h"
#include "app/parts/ControlButton.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using namespace gui::util;

namespace {
std::string framePath(const parameter::master::Skill* skill) {
    return getSkillFramePath(CELL_SMALL, skill->skillRarityType, false);
}
}  // namespace

void SkillCellMini::onNodeLoaded(SceneNode*, NodeLoader*) {
    auto* const button = getVariableAs<ControlButton*>("_buttonCell");
    if (!ASSERTED(button)) return;
    button->disableSwallowTouches();
    // The handler reads _tapCallback at the moment of the press, so the owner may set or replace
    // it after loading.
    setHandler("_buttonCell", [this, button] { call(_tapCallback, button, Control::TouchUpInside); });
}

void SkillCellMini::setSkillInfolightly(const parameter::master::Skill* skill) {
    if (!ASSERTED(skill)) return;
    setSpriteTexture("_spriteBase", getSkillBasePath(CELL_SMALL, skill->element ? skill->element->elementType : ElementType()));
    setSpriteTexture("_spriteFrame", framePath(skill));
    setLabelText("_labelName", skill->name);
    showMembers(this, false, {"_spriteBlank"});
    showMembers(this, true, {"_spriteBase", "_spriteFrame", "_labelName"});
}

void SkillCellMini::setSkillInfo(const parameter::master::Skill* skill) {
    if (!ASSERTED(skill)) return;
    setSkillInfolightly(skill);
    // Has to follow setSkillInfolightly(), which shows the frame sprite; otherwise the frame would
    // be drawn both as sprite and as button.
    showMembers(this, false, {"_spriteFrame"});
    if (auto* const button = getVariableAs<ControlButton*>("_buttonCell")) button->setBackground(framePath(skill));
    showMembers(this, true, {"_buttonCell"});
}

void SkillCellMini::reset() {
    showMembers(this, true, {"_spriteBlank"});
    showMembers(this, false, {"_spriteBase", "_spriteFrame", "_labelName", "_buttonCell"});
}

}  // namespace talvek::parts
