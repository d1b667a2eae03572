/*
 * Checks that views built on a table reuse their nodes, and that the cache hands out only nodes
 * that are free. The table and the grid ask a callback for each item and pass in the node used
 * before, if there is one; the callback then makes or refills it. The cache works by name and
 * calls its factory only when no free node is left.
 */
#include "lib/cc/TableViewLambda.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Layer.h"
#include "engine/text/Label.h"
#include "lib/cc/CachedNode.h"
#include "lib/cc/CollectionView.h"
#include "lib/cc/ScrollBar.h"
#include "tests/engine/GlStage.h"
#include "tests/lib/ShippedAssets.h"

namespace talvek {
namespace {

TEST(TableViewEasyLambda, RowsKeepTheirNode) {
    Stage stage;
    std::set<SceneNode*> made;
    int calls = 0;
    auto* const table = TableViewEasyLambda::create(
        {100, 100}, [] { return 50; }, [](int) { return Size(100, 30); },
        [&](int, SceneNode* used) -> SceneNode* {
            ++calls;
            // What comes back for a used node does not matter.
            return used ? nullptr : *made.insert(SceneNode::create()).first;
        });
    stage.scene()->addChild(table);
    // At most five rows of 30 touch a view of 100, so ten screens ask for far more rows than there
    // are nodes.
    for (int i = 0; i < 10; ++i) table->setContentOffset({0, -100.f * float(i)});
    EXPECT_GT(calls, 30);
    EXPECT_LE(made.size(), 10u);
}

TEST(CollectionView, LaysOutAGrid) {
    FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath());
    const ShippedAssets assets;
    GlStage stage;
    auto* const view = CollectionView::create();
    view->setContentSize({300, 200});
    view->setPosition(10, 100);
    view->setNumberOfItems(32);
    view->setNumberOfItemsInRow(3);
    view->setItemSize({80, 60});
    std::set<int> asked;
    view->onItemAtIndex = [&](int index, SceneNode* used) {
        asked.insert(index);
        if (!used) {
            used = ColorLayer::create(Color4B(40, 90, 160), 80, 50);
            used->setAnchorIgnored(false);
            used->setAnchor({0.5f, 0.5f});
            Label* const label = Label::create("", "fonts/TBPGothic-U.ttf", 20);
            label->setPosition(40, 25);
            used->addChild(label, 0, 1);
        }
        static_cast<Label*>(used->getChildByTag(1))->setString(format("%d", index));
        // Set on every call, since a reused node keeps the state of its last item. The grid also
        // asks for places past the last item, and those must be hidden here.
        used->setVisible(index < 32);
        return used;
    };
    stage.scene()->addChild(view);
    ScrollBar::setDefaultPath("2d/common/common_scrollBar_bg.png", "2d/common/scrollBar.png");
    ScrollBar::create(view->_tableView);
    stage.shot();
    // 200 / 60 is a little over three, so four rows of three items are in sight.
    EXPECT_EQ(asked.size(), 12u);

    const SceneNode* const row = view->_tableView->cellAtIndex(0)->getChildren()[0];
    // The width left over is shared by four gaps: (300 - 3 * 80) / 4 = 15. The third item's middle
    // is then at 3 * 15 + 2 * 80 + 40 = 245.
    EXPECT_EQ(row->getChildByTag(0)->getPosition(), Vec2(15 + 40, 30));
    EXPECT_EQ(row->getChildByTag(2)->getPosition(), Vec2(245, 30));
    view->_tableView->setContentOffset({0, 0});
    stage.shot();
    // 32 items in threes need eleven rows, and the last one holds 30, 31 and the empty place 32.
    EXPECT_TRUE(asked.count(32));
    EXPECT_FALSE(view->_tableView->cellAtIndex(10)->getChildren()[0]->getChildByTag(2)->isVisible());

    view->setDirection(CollectionView::Direction::Horizontal);
    view->reloadData();
    stage.shot();
    const SceneNode* const column = view->_tableView->cellAtIndex(0)->getChildren()[0];
    // Columns fill from the top, with gaps of (200 - 3 * 60) / 4 = 5: 200 - 5 - 30 = 165.
    EXPECT_EQ(column->getChildByTag(0)->getPosition(), Vec2(40, 165));
}

TEST(CachedNode, GivesWhatIsFree) {
    const RefPtr<CachedNode> cache = CachedNode::create();
    int made = 0;
    const auto factory = [&](const std::string&) { return ++made, SceneNode::create(); };
    const RefPtr<SceneNode> parent = SceneNode::create();
    SceneNode* const first = cache->add("a", factory);
    parent->addChild(first);
    // The first node has a parent and counts as taken, so a second one is made under the same
    // name.
    SceneNode* const second = cache->add("a", factory);
    EXPECT_NE(first, second);
    parent->addChild(second);
    first->removeFromParent();
    EXPECT_EQ(cache->add("a", factory), first);
    EXPECT_EQ(made, 2);
    RefCounted::drain();
    // Only the first node is free by now. The second stays with its parent, and the next add has
    // to make a third.
    cache->removeUnused();
    EXPECT_EQ(parent->getChildrenCount(), 1u);
    cache->add("a", factory);
    EXPECT_EQ(made, 3);
    EXPECT_EQ(cache->add("b", [](const std::string&) { return nullptr; }), nullptr);
}

}  // namespace
}  // namespace talvek
