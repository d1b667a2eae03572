/*
 * Compares the moving piece of a scroll bar, its second child, with the part of the content in
 * sight. The first test sets the offset of a plain scroll view directly and then drags it, the
 * second lets a list scroll by itself. A frame has to pass between a change and the check, as the
 * bar follows its view by the frame.
 */
#include "lib/cc/ScrollBar.h"

#include <gtest/gtest.h>

#include "lib/cc/CustomListView.h"
#include "tests/engine/GlStage.h"

namespace talvek {
namespace {

TEST(ScrollBar, ShowsWhatIsInSight) {
    Stage stage;
    ScrollView* const view = ScrollView::create({100, 200});
    view->setPosition(50, 100);
    view->getContainer()->setContentSize({100, 400});
    stage.scene()->addChild(view);
    ScrollBar* const bar = ScrollBar::create(view);
    const auto piece = [&] { return bar->getChildren()[1]->boundingBox(); };
    // The view shows 200 of 400, so the piece is 200 * 200 / 400 = 100 long. Its bottom is 100 -
    // offset / 2: at offset -100 that gives 150.
    const struct { float offset, bottom, length; } CASES[] = {{-200, 200, 100}, {0, 100, 100}, {-100, 150, 100}};
    for (const auto& [offset, bottom, length] : CASES) {
        view->setContentOffset({0, offset});
        stage.frame();
        EXPECT_EQ(piece().minY(), bottom) << offset;
        EXPECT_EQ(piece().size.height, length) << offset;
    }

    // Pulled past the bottom by a tenth of the way.
    view->setContentOffset({0, 0});
    stage.press({100, 150});
    stage.drag({100, 170});
    stage.frame();
    // The piece shrinks from 100 to 80 but keeps its foot at the end of the bar.
    EXPECT_FLOAT_EQ(piece().size.height, 80);
    EXPECT_EQ(piece().minY(), 100);
    stage.lift({100, 170});

    // Content no larger than the view leaves nothing to scroll, so the piece hides.
    view->getContainer()->setContentSize({100, 200});
    stage.frame();
    EXPECT_FALSE(bar->getChildren()[1]->isVisible());
    view->removeFromParent();
    stage.frame();
    EXPECT_EQ(stage.scene()->getChildrenCount(), 0u);
}

TEST(UIScrollBar, FollowsAList) {
    GlStage stage;
    const auto addList = [&](int rows, float x) {
        auto* const list = CustomListView::create();
        list->setViewSize({100, 200});
        list->setPosition(x, 100);
        for (int i = 0; i < rows; ++i) {
            Widget* const row = Widget::create();
            row->setContentSize({100, 50});
            list->pushBackCustomItem(row);
        }
        stage.scene()->addChild(list);
        auto* const bar = UIScrollBar::create(list, UIScrollBar::Direction::VERTICAL);
        bar->setTexture("2d/common/common_scrollBar_bg.png", "2d/common/scrollBar.png");
        return std::make_pair(list, bar);
    };
    // Eight rows of 50 make 400 in a view of 200 and need a bar. Four rows fill the view exactly
    // and get none, even with the textures set.
    const auto [list, bar] = addList(8, 10);
    const auto [shortList, noBar] = addList(4, 160);
    int ends = 0;
    list->onScrollEnded = [&](CustomListView*) { ++ends; };
    stage.frame();
    // The list starts at its first row, so the piece touches the top at 100 + 200 = 300.
    EXPECT_EQ(bar->getChildren()[1]->boundingBox().maxY(), 300);
    EXPECT_EQ(noBar->getChildrenCount(), 0u);
    list->scrollToPercent(100, 0.5f);
    stage.frames(4);
    EXPECT_EQ(ends, 0);
    stage.frames(6);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(bar->getChildren()[1]->boundingBox().minY(), 100);
}

}  // namespace
}  // namespace talvek
