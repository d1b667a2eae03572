/*
 * Shows a leader skill's name and description, and lights it up or dims it according to the chosen
 * battle. Both setters store their value and then refresh the look from the skill and the target
 * together, so they may be called in either order.
 */
#include "app/parts/skill/CellLeaderSkillInfo.h"

#include "engine/text/Label.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

constexpr Color4B FAINT{204, 204, 204};

using Target = CellLeaderSkillInfo::Target;

// Those for everyone, an element or a style work in every battle.
bool worksIn(Target skill, Target battle) {
    // Relies on the enum's order: all values from RED to STYLE_3 must be elements or styles. Any
    // other target works only in the battle of the same value.
    return skill == battle || skill == Target::ALL || (skill >= Target::RED && skill <= Target::STYLE_3);
}

}  // namespace

void CellLeaderSkillInfo::setup(const parameter::master::Skill* skill) {
    _skill = skill;
    setLabelText("_nameLabel", skill ? skill->name : "");
    setLabelText("_detailLabel", skill ? skill->description : "리더 스킬을 보유하고 있지 않습니다.");
    checkSkillIsActived();
}

void CellLeaderSkillInfo::setLeaderSkillTargetType(Target type) {
    _target = type;
    checkSkillIsActived();
}

bool CellLeaderSkillInfo::isActiveIn(const parameter::master::Skill* skill, Target battle) {
    return skill && worksIn(skill->asLeaderSkill().target, battle);
}

Color4B CellLeaderSkillInfo::getTextColor(bool isActive) { return isActive ? Color4B::WHITE : FAINT; }

void CellLeaderSkillInfo::checkSkillIsActived() {
    // Without a skill this is false, so the text is faint, the icon gray and the effect hidden.
    const bool active = isActiveIn(_skill, _target);
    if (auto* const detail = getVariableAs<Label*>("_detailLabel")) detail->setTextColor(getTextColor(active));
    setSpriteTexture("_icon", std::string(active ? "2d/common/13_icon/common_icon_diamond_gold.png"
                                                 : "2d/common/13_icon/common_icon_diamond_gray.png"));
    showMembers(this, active, {"_activeEffect"});
}

}  // namespace talvek::parts
