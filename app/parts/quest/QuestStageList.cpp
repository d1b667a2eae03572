/*
 * Keeps an area's stages as rows of a list view and lets them slide in or out one by one. Rows are
 * only ever added: a shorter list of stages hides the surplus, and a longer one creates what is
 * missing. The area's information is kept as a bare pointer and read again by later animation
 * callbacks, so it has to outlive them. Both animations run through one scheduled walk with a
 * shared counter.
 */
#include "app/parts/quest/QuestStageList.h"

#include "lib/Assert.h"
#include "lib/cc/CustomListView.h"

namespace talvek::parts {

namespace {
constexpr float CELL_INTERVAL = 0.1f;
}  // namespace

bool QuestStageList::QuestStageWidget::init() {
    cell = CellQuestStage::create();
    // A row without its cell is refused here, so the other methods can use the cell of a listed
    // row without a check.
    if (!Widget::init() || !cell) return false;
    addChild(cell);
    setContentSize(cell->getContentSize());
    return true;
}

bool QuestStageList::init(SceneNode* holder) {
    if (!SceneNode::init() || !ASSERTED(holder)) return false;
    setContentSize(holder->getContentSize());
    _listView = CustomListView::create();
    _listView->setContentSize(getContentSize());
    addChild(_listView);
    // Comes last because joining a running scene can bring on onEnter, whose animation works on
    // _listView.
    holder->addChild(this);
    return true;
}

void QuestStageList::onEnter() {
    BuilderPart::onEnter();
    inAnimation();
}

// --- The cells.

CellQuestStage* QuestStageList::createItem() {
    QuestStageWidget* const row = QuestStageWidget::create();
    // The stage is looked up at the tap, not bound when the row is made, so a row used again
    // reports the stage that it shows now.
    row->cell->tapCallback = [this](CellQuestStage* cell) { call(stageChosenCallback, cell->getStageInfo()->stage); };
    _listView->pushBackCustomItem(row);
    return row->cell;
}

size_t QuestStageList::countCells() const { return _listView->items().size(); }

CellQuestStage* QuestStageList::cellAt(size_t index) const {
    // The cast holds because rows enter the list through createItem alone.
    return static_cast<QuestStageWidget*>(_listView->item(int(index)))->cell;
}

void QuestStageList::setParameter(const QuestAreaInfo& info) {
    _areaInfo = &info;
    _listView->setItemMargin(0);
    // Starts behind the existing rows: with 3 rows and 5 stages it creates those for indices 3 and
    // 4. Rows already there are left for refresh to update.
    for (size_t index = countCells(); index < info.stages.size(); ++index) createItem()->update(info.stages[index]);
    _listView->forceLayout();
}

void QuestStageList::refresh(const QuestAreaInfo& info) {
    setParameter(info);
    for (size_t index = 0; index < countCells(); ++index) {
        CellQuestStage* const cell = cellAt(index);
        // With 5 rows and 3 stages, rows 3 and 4 are hidden and keep their old content; they
        // appear again when a longer list comes.
        cell->setVisible(index < info.stages.size());
        if (!cell->isVisible()) continue;
        cell->prevInAnimation();
        cell->update(info.stages[index]);
    }
    inAnimation();
}

CellQuestStage* QuestStageList::getCell(const QuestStage* stage) const {
    for (size_t index = 0; index < countCells(); ++index)
        if (cellAt(index)->getStageInfo()->stage == stage) return cellAt(index);
    return nullptr;
}

SceneNode* QuestStageList::getCellButton(const QuestStage* stage) const {
    const CellQuestStage* const cell = getCell(stage);
    return cell ? cell->getVariable("btnNode") : nullptr;
}

CellQuestStage* QuestStageList::getLastCell() const { return countCells() > 0 ? cellAt(countCells() - 1) : nullptr; }

// --- One after another.

void QuestStageList::stagger(const char* key, std::function<void(CellQuestStage*, size_t)> step) {
    _cellCounter = 0;
    // Handles one row at each tick. A hidden row still uses up its tick, and the tick after the
    // last row ends the schedule.
    const auto next = [this, key, step = std::move(step)](float) {
        if (_cellCounter >= countCells()) return unschedule(key);
        const size_t index = _cellCounter++;
        if (cellAt(index)->isVisible()) step(cellAt(index), index);
    };
    schedule(next, key, CELL_INTERVAL);
}

void QuestStageList::inAnimation() {
    stagger("IN_ANIMATION", [](CellQuestStage* cell, size_t) { cell->inAnimation(); });
}

void QuestStageList::outInAnimation() {
    stagger("OUT_IN_ANIMATION", [this](CellQuestStage* cell, size_t index) {
        // The content is exchanged only once the cell has disappeared. The size is checked at that
        // moment, since the information may have become shorter; such a cell stays away.
        cell->disappearedCallback = [this, cell, index] {
            if (index >= _areaInfo->stages.size()) return;
            cell->update(_areaInfo->stages[index]);
            cell->inAnimation();
        };
        cell->outAnimation();
    });
}

}  // namespace talvek::parts
