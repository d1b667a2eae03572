#pragma once

#include <functional>
#include <string>

#include "engine/widget/TableView.h"
#include "lib/Names.h"

namespace talvek {

// A table that asks its owner's functions for its rows. Dragging it makes a sound.
class TableViewLambda : public TableView, public TableDataSource {
public:
    using CountFunction = std::function<int()>;
    using SizeFunction = std::function<Size(int index)>;
    // Cells to be used again come from `table->dequeueCell()`.
    using CellFunction = std::function<TableCell*(int index, TableView* table)>;

    static TableViewLambda* create(const Size& view, CountFunction count, SizeFunction size, CellFunction cell);
    bool init(const Size& view, CountFunction count, SizeFunction size, CellFunction cell);
    using TableView::init;

    // All three are needed.
    CountFunction onNumberOfCellsInTableView;
    SizeFunction onTableCellSizeForIndex;
    CellFunction onTableCellAtIndex;
    // For all tables; "" is silent.
    static std::string s_soundEffectPath;

    int numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, int index) override;
    TableCell* tableCellAtIndex(TableView* table, int index) override;
    void onTouchMoved(Touch* touch, Event* event) override;
    void onTouchEnded(Touch* touch, Event* event) override;
    void onTouchCancelled(Touch* touch, Event* event) override;

private:
    bool _scrollSoundPlayed = false;
};

// Needs only the content of each row, and makes the cells itself.
class TableViewEasyLambda : public TableViewLambda {
public:
    // Given null it makes the row's node; given a node that another row showed, it changes that one.
    using NodeFunction = std::function<SceneNode*(int index, SceneNode* used)>;

    static TableViewEasyLambda* create(const Size& view, CountFunction count, SizeFunction size, NodeFunction node);
    TableViewEasyLambda();
    virtual bool init(const Size& view, CountFunction count, SizeFunction size, NodeFunction node);
    using TableView::init;

    NodeFunction onTableNodeAtIndex;

private:
    TableCell* fillCell(int index);
};

}  // namespace talvek
