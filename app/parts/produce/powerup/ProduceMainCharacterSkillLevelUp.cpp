/*
 * Raises the skills of a character on a copy of the list, with a page for each skill.
 * setBattleCharacterSkillList makes the copy and hands each page a pointer into it, so the levels
 * bought on the pages can be read back from the same copy. The pages share one points object; a
 * step on one page can make another unaffordable, so it refreshes all of them before the owner is
 * told. _mainCharacter has to be set before the list.
 */
#include "app/parts/produce/powerup/ProduceMainCharacterSkillLevelUp.h"

#include <algorithm>

#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/produce/menu/ProduceSkillLevelUpPage.h"
#include "lib/Assert.h"

namespace talvek::parts {

bool ProduceMainCharacterSkillLevelUp::init() {
    if (!BuilderPart::init("ccbi/parts/produce/ProduceMainCharacterSkillLevelUp.ccbi")) return false;
    _pageView.bind(layout());
    // Pages count from 0 and the label from 1, so page 0 shows as 1.
    _pageView.onPageChanged = [this](int page) { layout()->setLabelText("_currentPageLabel", "%d", page + 1); };
    _pageView.onDragStarted = [this] {
        for (auto* const page : _pages) page->_pressCancelled = true;
    };
    return true;
}

void ProduceMainCharacterSkillLevelUp::initData() {
    _pageView.clear();
    _pages.clear();
}

void ProduceMainCharacterSkillLevelUp::setPossessionExp(std::shared_ptr<parameter::master::ExperimentPoint> points) {
    _points = std::move(points);
    for (auto* const page : _pages) page->setPossessionExp(_points);
    updatePages();
}

void ProduceMainCharacterSkillLevelUp::setBattleCharacterSkillList(const Skills& skills) {
    if (!ASSERTED(_mainCharacter)) return;
    initData();
    // The pages keep the addresses of these elements, so _skills must not grow or be replaced
    // while they are in use. That is why initData goes first and the whole copy is made before the
    // first page is added.
    _skills = skills;
    for (auto& skill : _skills) addPage(skill);
    updatePages();
    layout()->setLabelText("_pageSizeLabel", "%d", int(_skills.size()));
    _pageView.show(0);
}

void ProduceMainCharacterSkillLevelUp::addPage(parameter::user::BattleCharacterSkill& skill) {
    const auto& held = _mainCharacter->skills;
    // Compares the skill that the entries refer to, since the entry itself is a copy and has
    // another address.
    const bool isEquipped = std::any_of(held.begin(), held.end(), [&](const auto& each) { return each.skill == skill.skill; });
    auto* const page = ProduceSkillLevelUpPage::create();
    page->setBattleCharacterSkill(&skill, isEquipped);
    page->setPossessionExp(_points);
    page->setSkillDiscountList(thisRun::characters().skillDiscountList);
    page->_pointsChangedCallback = [this] {
        updatePages();
        call(_changedCallback);
    };
    page->_repeatStartCallback = [this] { _pageView.setSwipeEnabled(false); };
    page->_repeatEndCallback = [this] { _pageView.setSwipeEnabled(true); };
    _pageView.add(page);
    _pages.push_back(page);
}

void ProduceMainCharacterSkillLevelUp::updatePages() {
    for (auto* const page : _pages) {
        // A refund elsewhere switches the button on again.
        page->setNeedExp();
        page->setPlusButtonSprite(page->hasNextLevel() && page->hasEnoughExp());
    }
}

void ProduceMainCharacterSkillLevelUp::jumpTo(int skillId) {
    const auto found =
        std::find_if(_skills.begin(), _skills.end(), [=](const auto& each) { return each.skill->skillId == skillId; });
    // Pages were added in the order of _skills, so the index is also the page: the third skill is
    // page 2.
    if (found != _skills.end()) _pageView.show(int(found - _skills.begin()));
}

void ProduceMainCharacterSkillLevelUp::setupTutorial() {
    for (auto* const page : _pages) page->setupTutorial();
}

}  // namespace talvek::parts
