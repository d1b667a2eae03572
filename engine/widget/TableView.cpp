/*
 * Gives cells only to the rows in view and uses them again as rows come and go. `reloadData`
 * measures the rows into `_edges` and leaves the cells to the next `fill`. That compares the rows
 * in view with `_shown`, queues the cells of rows that left, asks the source for new rows through
 * `askFor` and then clears up with `dropUnused`. The source may call back into the table
 * meanwhile, so `_filling` stops nested fills and `_reloads` reveals a reload.
 */
#include "engine/widget/TableView.h"

#include <algorithm>

namespace engine {

namespace {
// More used cells than this are let go: a source that never takes any would pile them up.
constexpr size_t LARGEST_QUEUE = 32;
}  // namespace

TableCell* TableCell::create() { return make<TableCell>(); }

TableView* TableView::create(TableDataSource* source, const Size& view) {
    TableView* table = make<TableView>(view);
    if (table) table->setDataSource(source);
    return table;
}

void TableView::setDataSource(TableDataSource* source) {
    _source = source;
    reloadData();
}

void TableView::setVerticalFillOrder(FillOrder order) {
    if (order == _order) return;
    _order = order;
    for (const auto& cell : _shown)
        if (cell) put(cell, cell->_index);
}

void TableView::setDirection(Direction direction) {
    if (direction == getDirection()) return;
    ScrollView::setDirection(direction);
    reloadData();
}

void TableView::reloadData() {
    ++_reloads;
    _stale = true;
    for (auto& cell : _shown)
        if (cell) _queue.push_back(std::move(cell));
    _shown.clear();
    // Sizes come before `showStart`, because the start of a vertical table depends on the content
    // height. The queued cells stay in the container until a later `fill`, so a cell can reload
    // the table from its own handler.
    measure();
    showStart();
}

void TableView::measure() {
    // Heights of 40, 60 and 50 give the edges 0, 40, 100, 150, one more than the rows. Negative
    // sizes count as 0, which keeps the edges in the order that `rowAt` needs for its search.
    _edges.assign(1, 0);
    const bool isVertical = getDirection() == Direction::Vertical;
    const int rows = _source ? std::max(0, _source->numberOfCellsInTableView(this)) : 0;
    _edges.reserve(rows + 1);
    for (int i = 0; i < rows; ++i) {
        const Size size = _source->tableCellSizeForIndex(this, i);
        _edges.push_back(_edges.back() + std::max(0.f, isVertical ? size.height : size.width));
    }
    const Size view = getContentSize();
    rawContainer()->setContentSize(isVertical ? Size(view.width, _edges.back()) : Size(_edges.back(), view.height));
}

// The row at this place, counted as `_edges` are; the nearest one for a place beyond the ends.
int TableView::rowAt(float place) const {
    // Place 40 in the edges 0, 40, 100, 150 finds 100 and so gives row 1. Callers rule out an
    // empty table first, as the clamp needs at least one row.
    const auto next = std::upper_bound(_edges.begin(), _edges.end(), place);
    return std::clamp(static_cast<int>(next - _edges.begin()) - 1, 0, count() - 1);
}

void TableView::findRows(int& first, int& end) {
    first = end = 0;
    const Vec2 offset = getContainer()->getPosition();
    const bool isVertical = getDirection() == Direction::Vertical;
    const float length = isVertical ? getContentSize().height : getContentSize().width;
    float low = isVertical ? -offset.y : -offset.x;
    // Turned round to count from the top. Content of 150 at the top of a view of 100 has offset
    // -50, so 50 becomes 150 - 50 - 100 = 0.
    if (isVertical && _order == FillOrder::TopDown) low = _edges.back() - low - length;
    if (count() == 0 || low >= _edges.back() || low + length <= 0) return;
    first = rowAt(low);
    end = first;
    while (end < count() && _edges[end] < low + length) ++end;
}

void TableView::put(TableCell* cell, int index) {
    cell->_index = index;
    if (getDirection() == Direction::Horizontal)
        cell->setPosition(_edges[index], 0);
    else
        cell->setPosition(0, _order == FillOrder::BottomUp ? _edges[index] : _edges.back() - _edges[index + 1]);
}

void TableView::fill() {
    int first, end;
    findRows(first, end);
    const int shown = static_cast<int>(_shown.size());
    if (_filling || (first == _first && end - first == shown && !_stale)) return;

    _filling = true;
    _stale = false;
    std::vector<int> missing;
    std::vector<RefPtr<TableCell>> cells(end - first);
    // With rows 2 to 5 held and 4 to 7 in view, 4 and 5 move over, 2 and 3 remain for the queue,
    // and 6 and 7 are missing. Nulls move over too, so an empty row isn't asked for again until it
    // leaves the view or the table reloads.
    for (int i = first; i < end; ++i) {
        if (i < _first || i >= _first + shown)
            missing.push_back(i);
        else
            cells[i - first] = std::move(_shown[i - _first]);
    }
    for (auto& cell : _shown)
        if (cell) _queue.push_back(std::move(cell));
    // In place before the source is asked, since `askFor` and `dequeueCell` reckon with `_shown`
    // and `_first`.
    _shown = std::move(cells);
    _first = first;

    const unsigned reloads = _reloads;
    for (const int i : missing) {
        askFor(i);
        if (reloads != _reloads) break;
    }
    _filling = false;
    if (reloads == _reloads) dropUnused();
}

void TableView::askFor(int index) {
    const unsigned reloads = _reloads;
    _asking = index;
    const RefPtr<TableCell> cell = _source->tableCellAtIndex(this, index);
    _asking = TableCell::NO_INDEX;
    for (auto& offered : _offered)
        if (offered != cell) _queue.push_back(std::move(offered));
    _offered.clear();
    if (!cell) return;
    // The reload has emptied `_shown`, so this row has no slot any more; the cell waits for the
    // next `fill`.
    if (reloads != _reloads) {
        _queue.push_back(cell);
        return;
    }
    put(cell, index);
    // Later rows lie above earlier ones, however often their cells have changed places.
    if (cell->getParent() != rawContainer())
        rawContainer()->addChild(cell, index);
    else if (cell->getLocalZOrder() != index)
        cell->setLocalZOrder(index);
    _shown[index - _first] = cell;
}

// What no row has taken leaves the scene, but keeps its timers, listeners and actions for the next use.
void TableView::dropUnused() {
    // A copy, so that the loop stays valid if a removal changes `_queue`.
    const auto unused = _queue;
    for (const auto& cell : unused)
        if (cell->getParent() == rawContainer()) cell->removeFromParent(false);
    while (_queue.size() > LARGEST_QUEUE) {
        // Its own handler may be running.
        _queue.front()->retain();
        _queue.front()->autorelease();
        _queue.erase(_queue.begin());
    }
}

TableCell* TableView::dequeueCell() {
    if (_queue.empty()) return nullptr;
    const auto isOwn = [this](const RefPtr<TableCell>& cell) { return cell->_index == _asking; };
    // Another row in view may be about to ask for its own.
    const auto isFree = [this](const RefPtr<TableCell>& cell) {
        return cell->_index < _first || cell->_index >= _first + static_cast<int>(_shown.size());
    };
    // Searched from the back, so the cell queued last wins. Failing that, the oldest cell whose
    // row is out of view is taken, then simply the oldest.
    const auto own = std::find_if(_queue.rbegin(), _queue.rend(), isOwn);
    auto place = own == _queue.rend() ? _queue.end() : own.base() - 1;
    if (place == _queue.end()) place = std::find_if(_queue.begin(), _queue.end(), isFree);
    if (place == _queue.end()) place = _queue.begin();
    _offered.push_back(std::move(*place));
    _queue.erase(place);
    return _offered.back();
}

TableCell* TableView::cellAtIndex(int index) {
    // During a filling this returns at once, and rows not yet asked for read as null.
    fill();
    const int place = index - _first;
    return place >= 0 && place < static_cast<int>(_shown.size()) ? _shown[place].get() : nullptr;
}

void TableView::updateCellAtIndex(int index) {
    if (_filling || !cellAtIndex(index)) return;
    _filling = true;
    // Goes to the back of the queue, where `dequeueCell` looks first for the row's own cell.
    _queue.push_back(std::move(_shown[index - _first]));
    askFor(index);
    _filling = false;
    dropUnused();
}

void TableView::onEnter() {
    ScrollView::onEnter();
    fill();
}

void TableView::visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) {
    if (isVisible()) fill();
    ScrollView::visit(renderer, parentTransform, flags);
}

void TableView::onTouchEnded(Touch* touch, Event* event) {
    ScrollView::onTouchEnded(touch, event);
    if (!_delegate || !isTap() || count() == 0) return;
    const Vec2 point = getContainer()->toLocal(touch->location());
    const bool isVertical = getDirection() == Direction::Vertical;
    const float along = isVertical ? point.y : point.x;
    const float place = isVertical && _order == FillOrder::TopDown ? _edges.back() - along : along;
    // Without this, `rowAt` would give the nearest row for a tap beyond the content.
    if (place < 0 || place > _edges.back()) return;
    const RefPtr<TableCell> cell = cellAtIndex(rowAt(place));
    if (cell) _delegate->tableCellTouched(this, cell);
}

}  // namespace engine
