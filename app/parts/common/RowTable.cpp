/*
 * Sets up tables filled from the top and reloads them without losing the place.
 */
#include "app/parts/common/RowTable.h"

#include <algorithm>

namespace talvek::parts {

TableViewEasyLambda* addRowTable(SceneNode* area, TableViewLambda::CountFunction count, TableViewLambda::SizeFunction size,
                                 TableViewEasyLambda::NodeFunction node) {
    auto* const table = TableViewEasyLambda::create(area->getContentSize(), std::move(count), std::move(size), std::move(node));
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    area->addChild(table);
    return table;
}

void reloadInPlace(TableView* table) {
    const Vec2 offset = table->getContentOffset();
    table->reloadData();
    // If the old offset is -250 and the top is now at -100, the table goes to -100. This bound
    // comes last, so it wins even above 0.
    const float top = table->minContainerOffset().y;
    table->setContentOffset({offset.x, std::max(std::min(offset.y, 0.f), top)});
}

}  // namespace talvek::parts
