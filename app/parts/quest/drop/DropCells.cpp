/*
 * Builds the cells that describe runes and extra areas, and the scrolling lists that hold them. A
 * cell is created from its layout, filled by its setter and then handed to createCellList, which
 * wraps it in a row of the same size. The list begins with a blank row for the space at the top,
 * and whoever handles a selected row must allow for it.
 */
#include "app/parts/quest/drop/DropCells.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/common/ListRows.h"
#include "lib/Assert.h"
#include "lib/cc/CustomListView.h"
#include "lib/cc/ScrollBar.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

constexpr float RUNE_LIST_TOP_SPACE = 1;

// The first rune among the area's NORMAL rewards stands for the whole area; further runes and
// other difficulties are not considered. Null when there is none.
const master::Rune* findFirstRune(const master::QuestArea* area) {
    for (const master::Reward* reward : rules().findQuestAreaRewards(area, parameter::DifficultyType::NORMAL))
        if (reward->giftType == master::GiftType::RUNE) return rules().findRuneById(reward->giftId);
    return nullptr;
}

}  // namespace

CellRuneInformation* CellRuneInformation::create() {
    return dynamic_cast<CellRuneInformation*>(createFromFile("ccbi/parts/quest/dropReward/CellRuneInformation.ccbi"));
}

void CellRuneInformation::setRune(const master::Rune* rune) {
    if (!ASSERTED(rune)) return;
    // A rune without image paths still gets its name and description; the icon is left untouched.
    if (rune->imagePath) setSpriteTexture("_icon", rune->imagePath->runeTypeImagePathL);
    setLabelText("_nameLabel", rune->name);
    setLabelText("_descriptionLabel", master::Rune::getDescriptionText(rune->runeType));
}

CellQuestExtraAreaInformation* CellQuestExtraAreaInformation::create() {
    return dynamic_cast<CellQuestExtraAreaInformation*>(
        createFromFile("ccbi/parts/quest/dropReward/CellQuestExtraAreaInformation.ccbi"));
}

void CellQuestExtraAreaInformation::setArea(const master::QuestArea* area) {
    if (!ASSERTED(area)) return;
    setSpriteTexture("_backgroundSprite", area->getRewardInformationImagePath());
    setLabelText("_areaNameLabel", area->areaName);
    const master::Rune* const rune = findFirstRune(area);
    // Background and area name are already set at this point, so an area without a rune reward
    // still shows those.
    if (!rune) return;
    if (rune->imagePath) setSpriteTexture("_runeNameIcon", rune->imagePath->barImagePath);
    setLabelText("_runeNameLabel", rune->name);
    setLabelText("_effectDescriptionLabel", master::Rune::getDescriptionText(rune->runeType));
}

ListView* createCellList(const Size& size, float topSpace, const std::vector<SceneNode*>& cells) {
    ListView* const list = CustomListView::create();
    list->setContentSize(size);
    // This blank row takes index 0, so the cell at index i lies in row i + 1. Leaving it out when
    // topSpace is 0 would shift the indices that callers rely on.
    addHolder(list, {0, topSpace});
    for (SceneNode* cell : cells) {
        Widget* const row = addHolder(list, cell->getContentSize());
        // Enabled on the cells' rows, so that a tap can select them.
        row->setTouchEnabled(true);
        row->addChild(cell);
    }
    return list;
}

void showRuneList(SceneNode* place, const std::vector<const master::Rune*>& runes) {
    if (!ASSERTED(place)) return;
    std::vector<SceneNode*> cells;
    for (const master::Rune* rune : runes) {
        auto* const cell = CellRuneInformation::create();
        cell->setRune(rune);
        cells.push_back(cell);
    }
    ListView* const list = createCellList(place->getContentSize(), RUNE_LIST_TOP_SPACE, cells);
    list->setPosition(place->getPosition());
    // The list becomes a sibling of the marker, with its size and position, so the marker must
    // already have a parent. Each call adds another list and leaves earlier ones in place.
    place->getParent()->addChild(list);
    UIScrollBar* const bar = UIScrollBar::create(list, UIScrollBar::Direction::VERTICAL);
    bar->setTexture("2d/common/common_scrollBar_bg.png", "2d/common/scrollBar.png");
}

}  // namespace talvek::parts
