/*
 * Raises and lowers the level of one skill, paying from a set of points that is shared through a
 * shared_ptr. Both buttons run upLevel or downLevel through a RepeatingPress, and each step writes
 * the skill's own level, the points and the labels. setChangedLevel picks the condition row of the
 * next level, and setNeedExp turns it into _cost, which is both what the next step up takes and
 * what a step down gives back. The skill has to be set before its discounts, since
 * setSkillDiscountList looks them up by _skill.
 */
#include "app/parts/produce/menu/ProduceSkillLevelUpPage.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Produce.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/menu/ProduceSkillDiscountList.h"
#include "app/parts/skill/SkillBasicInfo.h"
#include "app/parts/skill/SkillCell.h"
#include "app/parts/skill/SkillRankingSkillDetailContainer.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

using parameter::MAX_POINTS;
using parameter::POINT_FIELDS;

// In the order of `POINT_FIELDS`.
constexpr const char* COST_LABELS[] = {"_strLabel", "_agiLabel", "_dexLabel", "_sprLabel"};
constexpr float ABOVE_TUTORIAL_MASK = 100;

}  // namespace

bool ProduceSkillLevelUpPage::init() {
    if (!BuilderPart::init("ccbi/parts/produce/ProduceSkillLevelUpPage.ccbi")) return false;
    auto* const cell = layout()->getVariableAs<SkillCell*>("_skillCell");
    cell->_tapCallback = cell->_longTapCallback = [](SkillCell* tapped) {
        SkillRankingSkillDetailContainer::openPopup(tapped->getSkill(), tapped->getLevel());
    };
    _plus.step = [this] { return upLevel(); };
    _minus.step = [this] { return downLevel(); };
    for (const auto& [press, member] : {std::pair(&_plus, "_plusBtn"), std::pair(&_minus, "_minusBtn")}) {
        // The callbacks are looked up when a press fires, so an owner can assign them after init.
        // The same goes for _pressCancelled, which the press reads through a pointer into this
        // page.
        press->onRepeatStart = [this] { call(_repeatStartCallback); };
        press->onRepeatEnd = [this] { call(_repeatEndCallback); };
        press->isCancelled = &_pressCancelled;
        press->bind(this, layout()->getVariable(member));
    }
    enable("_minusBtn", false);
    setHandler("_buttonSkillDiscountBouns", [this] { showDiscounts(); });
    return true;
}

void ProduceSkillLevelUpPage::setBattleCharacterSkill(parameter::user::BattleCharacterSkill* skill, bool equipped) {
    _skill = skill;
    layout()->getVariableAs<SkillCell*>("_skillCell")->setSkillInfo(skill);
    showMembers(layout(), equipped, {"_equippedMark"});
    layout()->getVariableAs<SkillBasicInfo*>("_skillBasicInfo")->setSkill(skill->skill);
    // The conditions must be loaded before setOriginalLevel, which searches them for the next
    // level's row.
    _conditions = rules().findSkillConditions(skill->skill->skillId);
    setOriginalLevel(skill->skillLevel);
}

void ProduceSkillLevelUpPage::setPossessionExp(std::shared_ptr<ExperimentPoint> points) {
    _points = std::move(points);
    setNeedExp();
}

void ProduceSkillLevelUpPage::setSkillDiscountList(const std::vector<const parameter::master::SkillDiscountDetail*>& obtained) {
    const auto* const discount = rules().findSkillDiscountBySkill(_skill->skill);
    // An obtained entry tells only which level of the discount was reached. The rates are then
    // summed over the detail rows found for that level, and without a match the discount is 0.
    const auto reached =
        std::find_if(obtained.begin(), obtained.end(), [&](const auto* level) { return level->discount == discount; });
    _discount = 0;
    if (reached != obtained.end()) {
        for (const auto* const level : rules().findSkillDiscountDetailPtrList(discount->discountId, (*reached)->discountLevel))
            _discount += level->discountRate;
    }
    layout()->setLabelText("_discountLabel", "%d%%", int(_discount * 100));
    setNeedExp();
}

// This level becomes the floor for downLevel. Since the changed level is set to the same value,
// the arrow disappears and the minus button is disabled.
void ProduceSkillLevelUpPage::setOriginalLevel(int level) {
    _originalLevel = level;
    layout()->setLabelText("_originalLevelLabel", "Lv.%d", level);
    setChangedLevel(level);
}

// Only the display, the next condition and the cost follow from the level here. The skill's own
// level is written by upLevel and downLevel before they call this. At level 3 the row for level 4
// is sought, and if there is none, the skill is at its top.
void ProduceSkillLevelUpPage::setChangedLevel(int level) {
    _changedLevel = level;
    layout()->setLabelText("_changedLevelLabel", "%d", level);
    showMembers(layout(), level != _originalLevel, {"_changedLevelLabel", "_arrow"});
    enable("_minusBtn", level > _originalLevel);
    const auto next =
        std::find_if(_conditions.begin(), _conditions.end(), [&](const auto* row) { return row->skillLevel == level + 1; });
    _nextCondition = next == _conditions.end() ? nullptr : *next;
    setNeedExp();
}

void ProduceSkillLevelUpPage::setNeedExp() {
    if (const auto* const row = _nextCondition) {
        // The discounted price is cut to a whole number and capped at MAX_POINTS: 75 points at a
        // discount of 0.5 cost 37.
        const auto discounted = [this](int points) { return std::min(MAX_POINTS, int(float(points) * (1 - _discount))); };
        _cost = {discounted(row->strength), discounted(row->agility), discounted(row->dexterity), discounted(row->spirit)};
    }
    // Without a next level the labels show a dash, while _cost keeps its former value. That is
    // harmless to the plus button, which also requires a next condition.
    for (size_t kind = 0; kind < std::size(COST_LABELS); ++kind)
        layout()->setLabelText(COST_LABELS[kind], _nextCondition ? std::to_string(_cost.*POINT_FIELDS[kind]) : "-");
    enable("_plusBtn", _nextCondition && hasEnoughExp());
}

bool ProduceSkillLevelUpPage::hasEnoughExp() const {
    // True also means that there is nothing to compare, so callers check for a next level
    // themselves. Without points each step is free, as addPoints then does nothing.
    if (!_points || !_nextCondition) return true;
    return std::all_of(std::begin(POINT_FIELDS), std::end(POINT_FIELDS),
                       [this](auto kind) { return *_points.*kind >= _cost.*kind; });
}

bool ProduceSkillLevelUpPage::upLevel() {
    if (!_nextCondition || !hasEnoughExp()) {
        showAlert(_nextCondition ? "필요한 획득 포인트가 부족합니다." : "이 이상 Lv.을\n올릴 수 없습니다.");
        return false;
    }
    playSound("se_3017");
    // Paying comes first because setChangedLevel replaces _cost with the price of the level after.
    // With 100 points at level 3, where level 4 costs 40 and level 5 costs 60, this leaves 60
    // points. In the opposite order 60 would be taken.
    addPoints(-1);
    setChangedLevel(++_skill->skillLevel);
    call(_pointsChangedCallback);
    return true;
}

bool ProduceSkillLevelUpPage::downLevel() {
    if (_changedLevel <= _originalLevel) {
        showAlert("이 이상 Lv.을\n내릴 수 없습니다.");
        return false;
    }
    playSound("se_3018");
    // From here the cost is that of the level just given up.
    setChangedLevel(--_skill->skillLevel);
    addPoints(1);
    // setChangedLevel has judged the plus button by the points before the refund, so it is judged
    // again now that they are back.
    setNeedExp();
    call(_pointsChangedCallback);
    return true;
}

void ProduceSkillLevelUpPage::addPoints(int sign) {
    if (!_points) return;
    // Each kind is kept between 0 and MAX_POINTS, so a refund can't lift the points above the
    // limit.
    for (const auto kind : POINT_FIELDS) *_points.*kind = std::clamp(*_points.*kind + sign * _cost.*kind, 0, MAX_POINTS);
}

void ProduceSkillLevelUpPage::enable(const char* button, bool enabled) {
    layout()->getVariableAs<Control*>(button)->setEnabled(enabled);
}

// Changes the picture only. Whether the button is enabled is decided in setNeedExp.
void ProduceSkillLevelUpPage::setPlusButtonSprite(bool enabled) { setButtonImage(layout(), "_plusBtn", plusImage(enabled)); }

void ProduceSkillLevelUpPage::setMinusButtonSprite(bool enabled) { setButtonImage(layout(), "_minusBtn", minusImage(enabled)); }

void ProduceSkillLevelUpPage::setupTutorial() {
    for (const char* const member : {"_plusBtn", "_minusBtn", "_expNode", "_levelNode"})
        NodeUtil::setGlobalZOrderRecursion(ABOVE_TUTORIAL_MASK, layout()->getVariable(member));
}

void ProduceSkillLevelUpPage::showDiscounts() const {
    auto* const popup = ProduceSkillDiscountList::create();
    // The callback holds the popup and the master skill but not this page, so filling the list
    // doesn't depend on the page.
    popup->setOpenCallback([popup, skill = _skill->skill] { popup->setSkill(skill); });
    popup->open();
}

}  // namespace talvek::parts
