/*
 * Lists a character's bonuses in steps, which are levels for a partner and awakenings for a main
 * character. Both setters take the same path: `createCells` sorts the conditions and groups them
 * into cells, the setter marks which cells are reached, and `showCells` stacks them in a scroll
 * view. The layout from `init` has to be there before either is called.
 */
#include "app/parts/character/PopupProduceCharacterBonus.h"

#include <algorithm>
#include <tuple>

#include "app/parts/character/CellProduceCharacterBonus.h"
#include "engine/widget/ScrollView.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

using parameter::master::Character;
using parameter::master::CharacterBonusCondition;
using parameter::master::MainCharacterBonusCondition;

namespace {

constexpr float LIST_WIDTH = 290;

// One cell for each step. `stepOf` names the member that tells the step, `first` and `next` add a condition to a cell.
template <class Condition>
std::vector<CellProduceCharacterBonus*> createCells(std::vector<const Condition*> conditions, int16_t Condition::*stepOf,
                                                    void (CellProduceCharacterBonus::*first)(const Condition*),
                                                    void (CellProduceCharacterBonus::*next)(const Condition*)) {
    // The step comes first so that its conditions end up side by side, which the grouping below
    // relies on. Display id and then bonus id settle the order within a step.
    const auto key = [stepOf](const Condition* c) { return std::tuple(c->*stepOf, c->displayId, c->characterBonusId); };
    // The list was taken by value, so the caller's own order doesn't change.
    std::sort(conditions.begin(), conditions.end(), [key](const auto* a, const auto* b) { return key(a) < key(b); });
    std::vector<CellProduceCharacterBonus*> cells;
    for (const Condition* condition : conditions) {
        // Steps 1, 1 and 5 give two cells: the first condition opens a cell through `first`, the
        // second joins it through `next`, and the 5 opens another. The test reads the step back
        // from the last cell, so `first` has to set it.
        const bool isSameStep = !cells.empty() && cells.back()->getStep() == condition->*stepOf;
        if (!isSameStep) cells.push_back(CellProduceCharacterBonus::create());
        (cells.back()->*(isSameStep ? next : first))(condition);
    }
    // Waits until the cells hold all their conditions.
    for (auto* cell : cells) cell->alignment();
    return cells;
}

}  // namespace

bool PopupProduceCharacterBonus::init() {
    if (!PopupFrame::init(PopupType::Large, ButtonNum::One, "ccbi/parts/popup/PopupProdcueCharacterBonus.ccbi")) return false;
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    return true;
}

void PopupProduceCharacterBonus::didOpen() { call(openedCallback); }

void PopupProduceCharacterBonus::setCharacterBonusList(const ProduceCharacter* character) {
    if (!ASSERTED(character) || !ASSERTED(character->master)) return;
    setTitle("동료 보너스");
    content()->setLabelText("desc", std::string("이 보너스는\n수행 기능에서 동료 설정 시, 발생하는 보너스입니다."));
    const auto cells = createCells(character->master->bonusConditions, &CharacterBonusCondition::level,
                                   &CellProduceCharacterBonus::setCharacterBonusCondition,
                                   &CellProduceCharacterBonus::addCharacterBonusCondition);
    // Reaching the step is enough: a cell for level 10 is active at 10 but not at 9. The second
    // flag is true while the rarity is below the one that `needRarity` gives for that step.
    for (auto* cell : cells)
        cell->setActive(character->level >= cell->getStep(), character->rarityType < Character::needRarity(cell->getStep()));
    showCells(cells, 0);
}

void PopupProduceCharacterBonus::setMainCharacterBonusList(const ProduceCharacter* character) {
    if (!ASSERTED(character) || !ASSERTED(character->master)) return;
    const bool isMaster = character->master->isMaster();
    setTitle(isMaster ? "스승 보너스" : "주인공 보너스");
    content()->setLabelText("desc", std::string(isMaster ? "이 보너스는\n수행 기능에서 덱 설정 시, 발생하는 보너스입니다."
                                                         : "이 보너스는\n수행 기능에서 주인공 설정 시, 발생하는 보너스입니다."));
    const auto cells = createCells(character->master->mainBonusConditions, &MainCharacterBonusCondition::awakenCount,
                                   &CellProduceCharacterBonus::setMainCharacterBonusCondition,
                                   &CellProduceCharacterBonus::addMainCharacterBonusCondition);
    // Awakening steps aren't checked against the rarity, so the second flag stays false.
    for (auto* cell : cells) cell->setActive(character->awakenCount >= cell->getStep(), false);
    showCells(cells, 2);
}

void PopupProduceCharacterBonus::showCells(const std::vector<CellProduceCharacterBonus*>& cells, float spacing) {
    SceneNode* const area = content()->getVariable("_listViewNode");
    if (!ASSERTED(area)) return;
    // Columns grow upwards.
    const std::vector<SceneNode*> nodes(cells.rbegin(), cells.rend());
    SceneNode* const list = NodeUtil::createVerticalLayer(nodes, LIST_WIDTH, spacing, NodeUtil::ALIGN_CENTER);
    // Emptied first, so that a further call replaces the old list instead of laying a new one over
    // it.
    area->removeAllChildren();
    area->addChild(ScrollView::create(area->getContentSize(), list));
}

}  // namespace talvek::parts
