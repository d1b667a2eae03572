/*
 * Sorts out which skills of a boss to show, puts them into six fixed cells and opens a popup with
 * the details of a tapped one. Calling setBattleCharacter() again refills the same cells.
 */
#include "app/parts/battle/BossSkillListContainer.h"

#include "app/parameter/master/SkillTables.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/skill/SkillCell.h"
#include "app/parts/skill/SkillDetailSimpleContainer.h"
#include "engine/base/Text.h"
#include "lib/Events.h"
#include "lib/cc/Listen.h"

namespace talvek::parts {

using parameter::master::Skill;

namespace {
constexpr size_t CELL_COUNT = 6;
}  // namespace

bool BossSkillListContainer::init() { return BuilderPart::init("ccbi/parts/container/PartsBossSkillListContainer.ccbi"); }

// The boss must not be null.
void BossSkillListContainer::setBattleCharacter(const parameter::user::BattleCharacter* boss) {
    std::vector<const Skill*> skills;
    for (const auto& own : boss->skills) {
        // Leader skills and those with a negative turnCount are left out.
        if (own.skill && own.skill->skillType != Skill::TYPE_LEADER && own.skill->turnCount >= 0) skills.push_back(own.skill);
    }
    // Fills up with null or cuts off: two skills leave the last four cells without one, and a
    // seventh is dropped.
    skills.resize(CELL_COUNT);
    for (size_t i = 0; i < CELL_COUNT; ++i) {
        auto* const cell = layout()->getVariableAs<SkillCell*>(format("_skill%zu", i).c_str());
        if (!cell) continue;
        cell->setSkillInfo(skills[i], 0);
        // The skill is taken from the cell at the time of the tap, and a cell without one does
        // nothing.
        cell->_tapCallback = [](SkillCell* tapped) {
            if (tapped->getSkill()) openDetail(*tapped->getSkill());
        };
    }
}

void BossSkillListContainer::openDetail(const Skill& skill) {
    auto* const detail = SkillDetailSimpleContainer::create();
    detail->setSkillId(skill.skillId);
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Medium, PopupFrame::ButtonNum::One, detail);
    popup->setTitle("스킬 상세설명");
    popup->setButtonColor(PopupFrame::ButtonType::Center, PopupFrame::ButtonColor::Negative);
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    // The end of a round closes the popup even if the player hasn't.
    listen(popup, event::ROUND_ENDED, [popup] { popup->close(); });
    popup->open();
}

}  // namespace talvek::parts
