/*
 * Lays out items as a scrolling grid by making each row, or column when horizontal, one cell of a
 * table view. The first `onEnter` creates the table, whose callbacks read the row count and cell
 * size that `reloadData` computes. For a cell the table calls `rowAtIndex`, which gets its items
 * from `onItemAtIndex` through `itemNodeAtIndex` and spaces them evenly.
 */
#include "lib/cc/CollectionView.h"

#include <algorithm>

#include "lib/Assert.h"

namespace talvek {

CollectionView* CollectionView::create() { return make<CollectionView>(); }

void CollectionView::onEnter() {
    SceneNode::onEnter();
    // Entering again keeps the table as it is; new settings need a `reloadData`.
    if (_tableView) return;
    if (getContentSize() == Size() && getParent()) setContentSize(getParent()->getContentSize());
    _tableView = TableViewEasyLambda::create(
        getContentSize(), [this] { return _numberOfRows; }, [this](int) { return _cellSize; },
        [this](int row, SceneNode* used) { return rowAtIndex(row, used); });
    reloadData();
    addChild(_tableView);
}

void CollectionView::reloadData() {
    if (!ASSERTED(_tableView)) return;
    // Rounds up: 7 items at 3 to a row give 6 / 3 + 1 = 3 rows, and 6 items give 5 / 3 + 1 = 2.
    // The lower limit of 1 prevents a division by zero.
    _numberOfRows = (_numberOfItems - 1) / std::max(_numberOfItemsInRow, 1) + 1;
    const bool isVertical = _direction == Direction::Vertical;
    _cellSize = isVertical ? Size(getContentSize().width, _itemSize.height) : Size(_itemSize.width, getContentSize().height);
    _tableView->setDirection(isVertical ? ScrollView::Direction::Vertical : ScrollView::Direction::Horizontal);
    _tableView->setVerticalFillOrder(TableView::FillOrder::TopDown);
    _tableView->reloadData();
}

SceneNode* CollectionView::rowAtIndex(int row, SceneNode* used) {
    SceneNode* const node = used ? used : SceneNode::create();
    const int count = _numberOfItemsInRow;
    const bool isVertical = _direction == Direction::Vertical;
    const float room = isVertical ? getContentSize().width : getContentSize().height;
    const float length = isVertical ? _itemSize.width : _itemSize.height;
    // The free room is shared among the gaps between items and at both ends. A width of 320 with 3
    // items of 90 leaves 50 for 4 gaps, 12.5 each, with centres at 57.5, 160 and 262.5. Items too
    // long for the room make the gap negative and overlap.
    const float gap = (room - float(count) * length) / float(count + 1);
    for (int slot = 0; slot < count; ++slot) {
        SceneNode* const item = itemNodeAtIndex(row * count, slot, node);
        if (!item) continue;
        // A column begins at the top.
        const int place = isVertical ? slot : count - slot - 1;
        const float along = gap + length / 2 + (length + gap) * float(place);
        item->setPosition(isVertical ? Vec2(along, _itemSize.height / 2) : Vec2(_itemSize.width / 2, along));
    }
    return node;
}

SceneNode* CollectionView::itemNodeAtIndex(int first, int slot, SceneNode* row) {
    // The slot is the item's tag, so a reused row finds the node it already has in that place and
    // offers it for change.
    SceneNode* const used = row->getChildByTag(slot);
    SceneNode* const item = call(onItemAtIndex, first + slot, used);
    if (!ASSERTED(item)) return nullptr;
    // Only a new item is added. Given a used one, the callback must return that same node, since
    // another would never enter the row.
    if (!used) row->addChild(item, item->getLocalZOrder(), slot);
    return item;
}

}  // namespace talvek
