#pragma once

#include <vector>

#include "engine/widget/ScrollView.h"

namespace engine {

class TableView;

// A row that is on screen. The table sets its position, not its size.
class TableCell : public SceneNode {
public:
    static TableCell* create();
    static constexpr int NO_INDEX = -1;
    // The row that it shows or, while it waits to be used again, showed last.
    int index() const { return _index; }

private:
    friend class TableView;
    int _index = NO_INDEX;
};

class TableDataSource {
public:
    virtual ~TableDataSource() = default;
    virtual Size cellSizeForTable(TableView*) { return {}; }
    virtual Size tableCellSizeForIndex(TableView* table, int /*index*/) { return cellSizeForTable(table); }
    // Null leaves the row empty.
    virtual TableCell* tableCellAtIndex(TableView* table, int index) = 0;
    virtual int numberOfCellsInTableView(TableView* table) = 0;
};

class TableDelegate {
public:
    virtual ~TableDelegate() = default;
    // A tap without drag that no button in the row has swallowed.
    virtual void tableCellTouched(TableView* table, TableCell* cell) = 0;
};

// A scrolling view whose rows are made on demand: only rows that touch the view have a cell. Cells are asked for when
// the table enters the scene, its offset is set, a cell is looked up or the table is drawn, never inside `create` or
// `reloadData`.
class TableView : public ScrollView {
public:
    enum class FillOrder { TopDown, BottomUp };

    static TableView* create(TableDataSource* source, const Size& view);
    using ScrollView::init;

    // Takes count and sizes at once.
    void setDataSource(TableDataSource* source);
    TableDataSource* getDataSource() const { return _source; }
    void setDelegate(TableDelegate* delegate) { _delegate = delegate; }
    TableDelegate* getDelegate() const { return _delegate; }
    // Bottom up at first: row 0 lies lowest. Horizontal tables always begin at the left.
    void setVerticalFillOrder(FillOrder order);
    FillOrder getVerticalFillOrder() const { return _order; }
    void setDirection(Direction direction) override;

    // Count and sizes anew, the top shown. Allowed from a tap, timer or listener of one of its cells.
    void reloadData();
    // A used cell with all its content, or null. Each row gets the cell that showed it last, if it is there.
    TableCell* dequeueCell();
    // The cell on screen or null.
    TableCell* cellAtIndex(int index);
    // Asks again for this row, its own cell offered first. Nothing for a row without one.
    void updateCellAtIndex(int index);

    void onEnter() override;
    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override;
    void onTouchEnded(Touch* touch, Event* event) override;

protected:
    void containerMoved() override { fill(); }

private:
    int count() const { return _edges.empty() ? 0 : static_cast<int>(_edges.size()) - 1; }
    void measure();
    // The rows from `first` up to `end` touch the view.
    void findRows(int& first, int& end);
    int rowAt(float place) const;
    void fill();
    void askFor(int index);
    void put(TableCell* cell, int index);
    void dropUnused();

    TableDataSource* _source = nullptr;
    TableDelegate* _delegate = nullptr;
    FillOrder _order = FillOrder::BottomUp;
    // Where each row begins, counted from row 0; the last one is the end.
    std::vector<float> _edges;
    // The cells of the rows from `_first` on; null for a row that its source left empty.
    std::vector<RefPtr<TableCell>> _shown;
    int _first = 0;
    // Used cells, the oldest first. They leave the container once the rows that came into view have taken theirs.
    std::vector<RefPtr<TableCell>> _queue;
    // Cells handed out by `dequeueCell` for the row that is being asked for.
    std::vector<RefPtr<TableCell>> _offered;
    int _asking = TableCell::NO_INDEX;
    // Raised by each reload, so that a filling under way notices.
    unsigned _reloads = 0;
    bool _stale = false;
    bool _filling = false;
};

}  // namespace engine
