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
    int index() const { return _index; }

private:
    friend class TableView;
    int _index = NO_INDEX;
};

class TableDataSource {
public:
    virtual ~TableDataSource() = default;
    virtual Size cellSizeForTable(TableView* table);
    virtual Size tableCellSizeForIndex(TableView* table, int index) { return (void)index, cellSizeForTable(table); }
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
    virtual bool init(const Size& view);

    // Takes count and sizes at once.
    void setDataSource(TableDataSource* source);
    TableDataSource* getDataSource() const { return _source; }
    void setDelegate(TableDelegate* delegate) { _delegate = delegate; }
    TableDelegate* getDelegate() const { return _delegate; }
    // Bottom up at first: row 0 lies lowest.
    void setVerticalFillOrder(FillOrder order);
    FillOrder getVerticalFillOrder() const { return _order; }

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
    void containerMoved() override;

private:
    void measure();
    void fill();
    void show(int index);
    void queue(TableCell* cell);

    TableDataSource* _source = nullptr;
    TableDelegate* _delegate = nullptr;
    FillOrder _order = FillOrder::BottomUp;
    // Where each row begins, counted from row 0; the last one is the end.
    std::vector<float> _edges;
    std::vector<RefPtr<TableCell>> _shown;
    std::vector<RefPtr<TableCell>> _queue;
    int _asking = TableCell::NO_INDEX;
    bool _filling = false;
};

}  // namespace engine
