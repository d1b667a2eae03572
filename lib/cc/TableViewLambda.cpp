/*
 * Lets a table be described by functions instead of a data source class: the table is its own
 * source and passes each question on to the function for it. TableViewEasyLambda supplies the cell
 * function itself, and its fillCell keeps one node in each cell for the owner's function to make
 * or change. A flag limits the sound to one for each touch.
 */
#include "lib/cc/TableViewLambda.h"

#include "lib/Assert.h"
#include "lib/Audio.h"

namespace talvek {

std::string TableViewLambda::s_soundEffectPath;

TableViewLambda* TableViewLambda::create(const Size& view, CountFunction count, SizeFunction size, CellFunction cell) {
    return make<TableViewLambda>(view, std::move(count), std::move(size), std::move(cell));
}

bool TableViewLambda::init(const Size& view, CountFunction count, SizeFunction size, CellFunction cell) {
    if (!TableView::init(view)) return false;
    onNumberOfCellsInTableView = std::move(count);
    onTableCellSizeForIndex = std::move(size);
    onTableCellAtIndex = std::move(cell);
    // Comes last, so that the functions are in place before the table can ask for anything.
    setDataSource(this);
    return true;
}

int TableViewLambda::numberOfCellsInTableView(TableView*) {
    return ASSERTED(onNumberOfCellsInTableView) ? onNumberOfCellsInTableView() : 0;
}

Size TableViewLambda::tableCellSizeForIndex(TableView*, int index) {
    return ASSERTED(onTableCellSizeForIndex) ? onTableCellSizeForIndex(index) : Size();
}

TableCell* TableViewLambda::tableCellAtIndex(TableView* table, int index) {
    return ASSERTED(onTableCellAtIndex) ? onTableCellAtIndex(index, table) : nullptr;
}

void TableViewLambda::onTouchMoved(Touch* touch, Event* event) {
    // The base goes first, because isTouchMoved is to tell of this move as well.
    TableView::onTouchMoved(touch, event);
    if (s_soundEffectPath.empty() || _scrollSoundPlayed || !isTouchMoved()) return;
    Audio::getInstance()->playSE(s_soundEffectPath);
    _scrollSoundPlayed = true;
}

void TableViewLambda::onTouchEnded(Touch* touch, Event* event) {
    _scrollSoundPlayed = false;
    TableView::onTouchEnded(touch, event);
}

void TableViewLambda::onTouchCancelled(Touch* touch, Event* event) {
    _scrollSoundPlayed = false;
    TableView::onTouchCancelled(touch, event);
}

// --- Tables that make their cells.

TableViewEasyLambda* TableViewEasyLambda::create(const Size& view, CountFunction count, SizeFunction size, NodeFunction node) {
    return make<TableViewEasyLambda>(view, std::move(count), std::move(size), std::move(node));
}

TableViewEasyLambda::TableViewEasyLambda() {
    onTableCellAtIndex = [this](int index, TableView*) { return fillCell(index); };
}

bool TableViewEasyLambda::init(const Size& view, CountFunction count, SizeFunction size, NodeFunction node) {
    onTableNodeAtIndex = std::move(node);
    // Hands on the function that the constructor set, so the base's init stores the same one
    // again.
    return TableViewLambda::init(view, std::move(count), std::move(size), onTableCellAtIndex);
}

TableCell* TableViewEasyLambda::fillCell(int index) {
    TableCell* cell = dequeueCell();
    if (!cell) cell = TableCell::create();
    if (!ASSERTED(onTableNodeAtIndex)) return cell;

    // Null in a new cell. Otherwise it is the node that was added as the cell's child when it was
    // first filled.
    auto* const used = static_cast<SceneNode*>(cell->getUserData());
    SceneNode* const node = onTableNodeAtIndex(index, used);
    // A used node is already in the cell, so the result matters only for a new one. If that is
    // null, the cell stays empty and the function is asked for a new node next time.
    if (used || !node) return cell;
    cell->setUserData(node);
    cell->addChild(node);
    return cell;
}

}  // namespace talvek
