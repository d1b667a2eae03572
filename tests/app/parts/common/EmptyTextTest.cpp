/*
 * Checks the text that stands in for the rows of an empty list, for a table that asks for its row
 * count and for a list that holds its items. Both are read through saying(), which also checks
 * that the text is centred.
 */
#include "app/parts/common/EmptyText.h"

#include <gtest/gtest.h>

#include "app/parts/common/ListRows.h"
#include "app/parts/common/RowTable.h"
#include "engine/text/Label.h"
#include "lib/cc/CustomListView.h"
#include "tests/engine/Stage.h"

using namespace talvek;

namespace {

constexpr Size VIEW{300, 200}, ROW{300, 50};

// What is seen in the middle of the list.
std::string saying(ScrollView* list) {
    // Gives the first visible label's text, or an empty string if there is none. The label sits in
    // the container, which can be scrolled, so its place is converted to the list's own
    // coordinates and has to be (150, 100).
    for (const auto& child : list->getContainer()->getChildren()) {
        const auto* const label = dynamic_cast<const Label*>(child.get());
        if (!label || !label->isVisible()) continue;
        const Vec2 middle = list->toLocal(child->getWorldPosition());
        EXPECT_FLOAT_EQ(middle.x, VIEW.width / 2);
        EXPECT_FLOAT_EQ(middle.y, VIEW.height / 2);
        return label->getString();
    }
    return "";
}

}  // namespace

TEST(EmptyText, IsSeenWhileATableHasNoRowsAndOnlyOnceItIsKnown) {
    Stage stage;
    int count = 0;
    SceneNode* const area = SceneNode::create();
    area->setContentSize(VIEW);
    stage.scene()->addChild(area);
    TableView* const table = parts::addRowTable(
        area, [&count] { return count; }, [](int) { return ROW; },
        [](int, SceneNode* used) { return used ? used : SceneNode::create(); });
    table->reloadData();
    stage.frame();
    EXPECT_EQ(saying(table), "");

    parts::setEmptyText(table, "없습니다.");
    EXPECT_EQ(saying(table), "없습니다.");
    for (const int rows : {2, 0}) {
        count = rows;
        table->reloadData();
        stage.frame();
        EXPECT_EQ(saying(table), rows ? "" : "없습니다.");
    }
    // An empty text takes the label away although the table still has no rows.
    parts::setEmptyText(table, "");
    EXPECT_EQ(saying(table), "");
}

TEST(EmptyText, IsSeenWhileAListHasNoRows) {
    Stage stage;
    auto* const list = CustomListView::create();
    list->setContentSize(VIEW);
    stage.scene()->addChild(list);
    parts::setEmptyText(list, "없습니다.");
    EXPECT_EQ(saying(list), "없습니다.");
    parts::addHolder(list, ROW);
    stage.frame();
    EXPECT_EQ(saying(list), "");
    list->removeAllItems();
    stage.frame();
    EXPECT_EQ(saying(list), "없습니다.");
}
