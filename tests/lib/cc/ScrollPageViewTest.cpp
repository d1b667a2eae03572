/*
 * Drags and sets pages of a paged view and checks which page it settles on, which pages are filled
 * and what it reports. The fixture's cell callback counts the fills for each page, and its change
 * callback keeps the order of turns. addPages must come first in a test, as it gives the view its
 * size, pages and callbacks and puts it on the stage.
 */
#include "lib/cc/ScrollPageView.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/base/Text.h"
#include "engine/scene/Layer.h"
#include "engine/text/Label.h"
#include "tests/engine/GlStage.h"

namespace talvek {
namespace {

class ScrollPageViewTest : public testing::Test {
protected:
    static constexpr float WIDTH = 300;

    void addPages(int count) {
        view->setContentSize({WIDTH, 200});
        view->setPosition(10, 200);
        for (int i = 0; i < count; ++i) view->addPage(Widget::create());
        view->onPageCell = [this](int page, SceneNode* cell) {
            // A cell can be filled again, as after reloadData, so the old content goes first or it
            // would pile up.
            cell->removeAllChildren();
            SceneNode* const back = ColorLayer::create(page % 2 ? Color4B(160, 70, 40) : Color4B(40, 90, 160), WIDTH, 200);
            Label* const label = Label::create(format("%d쪽", page + 1), "fonts/TBPGothic-U.ttf", 40);
            label->setPosition(WIDTH / 2, 100);
            cell->addChild(back);
            cell->addChild(label);
            ++fills[page];
        };
        view->onPageChangedCallback = [this](ScrollPageView*, int page) { turns.push_back(page); };
        stage.scene()->addChild(view);
        stage.frame();
    }
    // Pages that show something, one digit a cell.
    std::string filled() const {
        std::string pages;
        // A page appears once for each child it holds, so a page with two cells would show as a
        // doubled digit.
        for (size_t i = 0; i < view->getPages().size(); ++i) pages.append(view->getPages()[i]->getChildrenCount(), char('0' + i));
        return pages;
    }
    void dragBy(float way, float secondsBefore = 1) {
        const Vec2 start(160, 300);
        stage.press(start);
        stage.drag(start + Vec2(way / 2, 0));
        stage.drag(start + Vec2(way, 0));
        // The pause before lifting decides the speed: a whole second leaves only the way to count,
        // a short one makes it a flick.
        stage.frame(secondsBefore);
        stage.lift(start + Vec2(way, 0));
    }

    GlStage stage;
    ScrollPageView* const view = ScrollPageView::create();
    std::map<int, int> fills;
    std::vector<int> turns;
};

TEST_F(ScrollPageViewTest, TurnsByWayAndBySpeed) {
    addPages(5);
    // Half the width is 150, so 149 falls back and 151 turns the page. Later 50 is enough, because
    // the finger lifts after 0.05 s.
    dragBy(-149);
    EXPECT_EQ(view->getCurPageIndex(), 0);
    stage.frames(5);
    dragBy(-151);
    EXPECT_EQ(view->getCurPageIndex(), 1);
    stage.frame(0.15f);
    stage.shot();
    stage.frames(5);
    dragBy(-50, 0.05f);
    EXPECT_EQ(view->getCurPageIndex(), 2);
    stage.frames(5);
    view->setCanTouchArea({0, 0, 10, 10});
    dragBy(-151);
    // The 0 was reported when the view first came up; the drag that began outside the touch area
    // added nothing.
    EXPECT_EQ(turns, (std::vector<int>{0, 1, 2}));

    view->setCanTouchArea({0, 0, 320, 568});
    view->setPage(0);
    dragBy(200);
    EXPECT_EQ(view->getPage(0)->getPositionX(), 0);
}

TEST_F(ScrollPageViewTest, OnlyPagesInSightHaveCells) {
    addPages(5);
    EXPECT_EQ(filled(), "01");
    view->setPage(0);
    EXPECT_EQ(filled(), "01");
    view->setPage(3);
    EXPECT_EQ(filled(), "34");
    EXPECT_EQ(turns.back(), 3);
    // Going back shows the earlier page at the first point.
    stage.press({100, 300});
    // Six points to the right already move the second cell from page 4 to page 2.
    stage.drag({106, 300});
    stage.frame();
    EXPECT_EQ(filled(), "23");
    stage.lift({106, 300});
    view->scrollToPage(4);
    stage.frames(5);
    // After the last page the second cell wraps round: (4 + 1) % 5 = 0.
    EXPECT_EQ(filled(), "04");
    fills.clear();
    view->reloadData();
    EXPECT_EQ(fills, (std::map<int, int>{{0, 1}, {4, 1}}));
}

TEST_F(ScrollPageViewTest, TwoPagesKeepTheirCells) {
    addPages(2);
    view->setPage(1);
    stage.frames(2);
    EXPECT_EQ(filled(), "01");
    // With two pages the neighbour of page 1 is page 0 again, so neither cell moves and neither is
    // filled twice.
    EXPECT_EQ(fills, (std::map<int, int>{{0, 1}, {1, 1}}));
}

}  // namespace
}  // namespace talvek
