#pragma once

#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

// A table that fills the area, with its first row on top. It is empty until it is reloaded.
TableViewEasyLambda* addRowTable(SceneNode* area, TableViewLambda::CountFunction count, TableViewLambda::SizeFunction size,
                                 TableViewEasyLambda::NodeFunction node);

// The same for rows of one size and one class, whose layout is anchored in the middle of its lower edge.
template <class Row>
TableViewEasyLambda* addRowTable(SceneNode* area, const Size& size, TableViewLambda::CountFunction count,
                                 std::function<void(Row& row, int index)> fill) {
    const auto node = [middle = area->getContentSize().width / 2, fill = std::move(fill)](int index, SceneNode* used) {
        Row* const row = used ? static_cast<Row*>(used) : make<Row>();
        row->setPositionX(middle);
        fill(*row, index);
        return row;
    };
    return addRowTable(
        area, std::move(count), [size](int) { return size; }, node);
}

// Stays where it is scrolled to, as far as the rows still reach.
void reloadInPlace(TableView* table);

}  // namespace talvek::parts
