/*
 * Moves rows between their place at x 0 and a place beside the screen. The rows come either from
 * setup, in the order given, or from a table, whose cells are collected anew before each slide.
 * slideOut remembers its side in _isLeft, and the next slideIn starts from there. With a table,
 * slideIn also has to follow slideOut to turn touches on again.
 */
#include "app/parts/common/SlideAnimation.h"

#include <algorithm>

#include "engine/action/Actions.h"
#include "engine/widget/TableView.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {
// Just beside the screen, whose design is as wide.
constexpr float OUTSIDE = 320;
constexpr float SECONDS = 0.2f;
constexpr float DELAY = 0.05f;
constexpr float EASE_RATE = 2;
// So that a new slide takes the place of one under way.
constexpr int ACTION_TAG = 20150302;
}  // namespace

// A row given twice is refused, since it would take up two turns in the delays.
void SlideAnimation::setup(SceneNode* cell) {
    const bool isNew = std::find(_cells.begin(), _cells.end(), cell) == _cells.end();
    if (!ASSERTED(!_table) || !ASSERTED(cell) || !ASSERTED(isNew)) return;
    cell->setPositionX(OUTSIDE);
    _cells.emplace_back(cell);
}

void SlideAnimation::setupTable(TableView* table) {
    ASSERTED(_cells.empty());
    ASSERTED(!_table);
    _table = table;
}

void SlideAnimation::reloadTableCells() {
    if (!ASSERTED(_table)) return;
    _cells.clear();
    const int count = _table->getDataSource() ? _table->getDataSource()->numberOfCellsInTableView(_table) : 0;
    // Indexes for which the table has no cell at the moment are passed over.
    for (int i = 0; i < count; ++i)
        if (TableCell* const cell = _table->cellAtIndex(i)) _cells.emplace_back(cell);
    // Height grows upwards, so the highest row comes first and gets the shortest delay.
    std::stable_sort(_cells.begin(), _cells.end(),
                     [](const auto& a, const auto& b) { return a->getPositionY() > b->getPositionY(); });
}

void SlideAnimation::clear() {
    if (_table) {
        reloadTableCells();
        for (const auto& cell : _cells) cell->setPositionX(OUTSIDE);
    }
    _cells.clear();
}

void SlideAnimation::slideIn() {
    if (_table) {
        _table->setTouchEnabled(true);
        reloadTableCells();
    }
    for (const auto& cell : _cells) cell->setPositionX(_isLeft ? -OUTSIDE : OUTSIDE);
    slide(0, true);
}

void SlideAnimation::slideOut(bool toLeft) {
    if (_table) {
        _table->setTouchEnabled(false);
        // Stopped before the rows are collected, so that scrolling does not exchange them during
        // the slide.
        _table->stopScrolling();
        reloadTableCells();
    }
    _isLeft = toLeft;
    slide(toLeft ? -OUTSIDE : OUTSIDE, false);
}

// Each row starts 0.05 seconds after the one before: the third waits 0.1 and arrives at 0.3. Rows
// slow down on arriving and start slowly on leaving.
void SlideAnimation::slide(float x, bool isIn) const {
    float delay = 0;
    for (const auto& cell : _cells) {
        auto* const move = MoveTo::create(SECONDS, Vec2(x, cell->getPositionY()));
        IntervalAction* eased = nullptr;
        if (isIn)
            eased = EaseOut::create(move, EASE_RATE);
        else
            eased = EaseIn::create(move, EASE_RATE);
        Action* const slide = Sequence::create({Delay::create(delay), eased});
        slide->setTag(ACTION_TAG);
        cell->stopAction(ACTION_TAG);
        cell->runAction(slide);
        delay += DELAY;
    }
}

}  // namespace talvek::parts
