/*
 * Fills two kinds of rows: one for a single trainer skill with its level, and one that heads the
 * list and shows the points left. The head hides its points in init and shows them once setData is
 * called.
 */
#include "app/parts/profile/CellUserDataTrainerSkill.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {
constexpr Color4B GREEN{0, 255, 0}, YELLOW{255, 255, 0};
constexpr float TITLE_Y = 53;
}  // namespace

bool CellUserDataTrainerSkill::init() { return BuilderPart::init("ccbi/parts/cell/CellUserDataTrainerSkill.ccbi"); }

void CellUserDataTrainerSkill::setData(const TrainerSkillData& skill) const {
    // The pictures are numbered from 0 and the stars from 1, so three stars use
    // trainer_skill_02.png.
    layout()->setSpriteTexture("_icon", "2d/common/14_item/trainer_skill_%02d.png", skill.starCount - 1);
    layout()->setLabelText("_itemLabel", "★%d캐릭터 오의 성공률UP", skill.starCount);
    const int highest = rules().getTrainerSkillMaxLevel(skill.trainerSkillType, skill.starCount);
    // A level above the highest also reads "Lv.MAX", in yellow; below it the label gives both
    // numbers, such as "Lv.3/10", in green.
    const bool isHighest = skill.level >= highest;
    layout()->setLabelText("_levelLabel", isHighest ? "Lv.MAX" : format("Lv.%d/%d", skill.level, highest));
    if (auto* const label = layout()->getVariableAs<Label*>("_levelLabel")) label->setTextColor(isHighest ? YELLOW : GREEN);
}

bool CellUserDataTrainerSkillInfo::init() {
    if (!BuilderPart::init("ccbi/parts/cell/CellUserDataTrainerSkillInfo.ccbi")) return false;
    showMembers(layout(), false, {"_infoNode"});
    setHandler("_button", [this] { call(_buttonCallback); });
    return true;
}

void CellUserDataTrainerSkillInfo::setData(int trainerPoints) const {
    // Moves the title to TITLE_Y together with showing the points.
    if (SceneNode* const title = layout()->getVariable("_titleNode")) title->setPositionY(TITLE_Y);
    showMembers(layout(), true, {"_infoNode"});
    layout()->setLabelText("_trainerPointCountLabel", "%d", trainerPoints);
}

}  // namespace talvek::parts
