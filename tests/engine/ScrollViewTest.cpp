#include <gtest/gtest.h>

#include "engine/scene/Layer.h"
#include "engine/widget/Control.h"
#include "engine/widget/ListView.h"
#include "engine/widget/PageView.h"
#include "engine/widget/ScrollView.h"
#include "engine/widget/TableView.h"
#include "tests/engine/GlStage.h"

using namespace engine;

namespace {
constexpr float FRAME = 1 / 60.f;

// One event a frame, as a hand does it.
void drag(Stage& stage, const Vec2& from, const Vec2& to, int moves, bool lifted = true) {
    stage.press(from);
    for (int i = 1; i <= moves; ++i) {
        stage.frame(FRAME);
        stage.drag(from.lerp(to, static_cast<float>(i) / moves));
    }
    stage.frame(FRAME);
    if (lifted) stage.lift(to);
}

Widget* row(float height) {
    Widget* result = Widget::create();
    result->setContentSize({100, height});
    return result;
}
}  // namespace

// --- ScrollView: a view of 100 x 100 on a container of 100 x 300.

class ScrollViewTest : public testing::Test {
protected:
    void SetUp() override {
        view = ScrollView::create({100, 100});
        stage.scene()->addChild(view);
        view->getContainer()->setContentSize({100, 300});
    }
    float y() { return view->getContentOffset().y; }

    Stage stage;
    RefPtr<ScrollView> view;
};

TEST_F(ScrollViewTest, ShowsTheTopUntilItIsMovedAndClampsAlongItsDirection) {
    EXPECT_EQ(y(), -200);
    view->getContainer()->setContentSize({100, 40});
    EXPECT_EQ(y(), 60);
    view->setContentOffset({7, 0});
    EXPECT_EQ(view->getContentOffset(), Vec2(7, 60));
    view->getContainer()->setContentSize({100, 300});
    view->setContentOffset({0, 50});
    EXPECT_EQ(y(), 0);
    view->setContentOffset({0, -500});
    EXPECT_EQ(y(), -200);
    view->setContentOffset({0, -100}, true);
    EXPECT_TRUE(view->isScrolling());
    stage.frame(0.3f);
    EXPECT_FALSE(view->isScrolling());
    EXPECT_EQ(y(), -100);
    view->setContentSize({100, 140});
    EXPECT_EQ(y(), -60) << "the upper edge stays";
}

TEST_F(ScrollViewTest, FollowsTheFingerAndRunsOut) {
    drag(stage, {50, 10}, {50, 14}, 1);
    EXPECT_EQ(y(), -200) << "a tap";
    drag(stage, {10, 50}, {90, 60}, 4);
    EXPECT_EQ(y(), -200) << "across";
    drag(stage, {50, 10}, {50, 60}, 10);
    EXPECT_EQ(y(), -150);
    EXPECT_TRUE(view->isScrolling());
    stage.frames(120, FRAME);
    EXPECT_FALSE(view->isScrolling());
    EXPECT_GT(y(), -120);
    EXPECT_LE(y(), 0);

    // Past the end, and back.
    drag(stage, {50, 5}, {50, 95}, 2, false);
    drag(stage, {50, 5}, {50, 95}, 2, false);
    EXPECT_GT(y(), 20);
    stage.lift({50, 95});
    stage.frame(0.2f);
    EXPECT_EQ(y(), 0);
}

TEST_F(ScrollViewTest, AFingerGoesOnFromWhereCodeHasMovedTheContent) {
    drag(stage, {50, 10}, {50, 30}, 2, false);
    view->setContentOffset({0, -100}, true);
    stage.frame(0.1f);
    view->setContentOffset({0, -50});
    stage.drag({50, 40});
    EXPECT_EQ(y(), -40);
    view->setTouchEnabled(false);
    EXPECT_FALSE(view->isDragging());
    stage.drag({50, 60});
    EXPECT_EQ(y(), -40);
    view->setTouchEnabled(true);
    drag(stage, {50, 40}, {50, 50}, 1);
    EXPECT_EQ(y(), -30);
}

TEST_F(ScrollViewTest, SharesItsTouchesWithButtonsInsideAndListenersBelow) {
    Control* button = Control::create();
    button->setContentSize({100, 20});
    button->setPosition(50, 290);
    view->addChild(button);
    stage.frame(FRAME);
    int taps = 0, below = 0;
    button->addTarget(
        this, [&](RefCounted*, Control::EventType) { ++taps; }, Control::TouchUpInside);
    TouchListener* listener = TouchListener::create();
    listener->onTouchBegan = [&](Touch*, Event*) { return ++below > 0; };
    stage.dispatcher->add(listener, stage.scene());

    stage.tap({50, 90});
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(below, 0);
    button->touchListener()->setSwallowTouches(false);
    drag(stage, {50, 90}, {50, 60}, 3);
    EXPECT_EQ(below, 1);
    stage.frame(1);
    drag(stage, {50, 10}, {50, 60}, 5, false);
    stage.frame(1);
    EXPECT_EQ(y(), -150) << "the button has left the view";
    stage.lift({50, 60});
    view->stopScrolling();
    taps = 0;
    stage.tap({50, 140});
    EXPECT_EQ(taps, 0);
}

TEST(ScrollViewPicture, ShowsOnlyWhatLiesInItsBox) {
    GlStage stage;
    ScrollView* view = ScrollView::create({200, 200});
    view->setPosition(50, 100);
    stage.scene()->addChild(view);
    const Color4B colors[] = {Color4B::RED, Color4B::GREEN, Color4B::YELLOW};
    view->getContainer()->setContentSize({200, 300});
    for (int i = 0; i < 3; ++i) {
        ColorLayer* layer = ColorLayer::create(colors[i], 400, 90);
        layer->setPosition(-50, 200.f - 100 * i);
        view->addChild(layer);
    }
    view->setContentOffset({0, -50});
    const auto picture = stage.shot();
    EXPECT_EQ(GlStage::at(*picture, 150, 299), Color4B::RED);
    EXPECT_EQ(GlStage::at(*picture, 150, 301), Color4B::BLACK);
    EXPECT_EQ(GlStage::at(*picture, 150, 200), Color4B::GREEN);
    EXPECT_EQ(GlStage::at(*picture, 150, 101), Color4B::YELLOW);
    EXPECT_EQ(GlStage::at(*picture, 150, 99), Color4B::BLACK);
    EXPECT_EQ(GlStage::at(*picture, 251, 200), Color4B::BLACK);
}

// --- TableView: 20 rows of 25 points in a view of 100, two more beyond the edges while it moves.

class TableViewTest : public testing::Test, protected TableDataSource, protected TableDelegate {
protected:
    void SetUp() override {
        table = TableView::create(this, {100, 100});
        table->setVerticalFillOrder(TableView::FillOrder::TopDown);
        EXPECT_EQ(asked, 0);
        stage.scene()->addChild(table);
    }
    int numberOfCellsInTableView(TableView*) override { return rows; }
    Size cellSizeForTable(TableView*) override { return {100, 25}; }
    TableCell* tableCellAtIndex(TableView* view, int index) override {
        ++asked;
        TableCell* cell = view->dequeueCell();
        if (!cell) ++made, cell = TableCell::create();
        cell->setTag(index);
        return cell;
    }
    void tableCellTouched(TableView*, TableCell* cell) override {
        tapped = cell->index();
        if (reloadOnTap) table->reloadData();
    }
    float y() { return table->getContentOffset().y; }

    Stage stage;
    RefPtr<TableView> table;
    int rows = 20, asked = 0, made = 0, tapped = -1, ticks = 0, exits = 0;
    bool reloadOnTap = false;
};

TEST_F(TableViewTest, HasCellsOnlyForTheRowsInView) {
    EXPECT_EQ(asked, 4);
    EXPECT_EQ(y(), -400);
    EXPECT_EQ(table->cellAtIndex(0)->getPositionY(), 475);
    for (float offset = -400; offset <= 0; offset += 5) table->setContentOffset({0, offset});
    EXPECT_EQ(asked, 20);
    EXPECT_EQ(made, 5);
    EXPECT_EQ(table->getContainer()->getChildrenCount(), 4u);
    EXPECT_EQ(table->cellAtIndex(0), nullptr);
    EXPECT_EQ(table->cellAtIndex(19)->getTag(), 19);
    rows = 0;
    table->reloadData();
    stage.frame(FRAME);
    EXPECT_EQ(table->cellAtIndex(0), nullptr);
    EXPECT_EQ(asked, 20);
    EXPECT_EQ(table->getContainer()->getChildrenCount(), 0u);
}

TEST_F(TableViewTest, KeepsCellsAndPlaceOverAReloadFromATap) {
    table->setDelegate(this);
    table->setContentOffset({0, -300});
    const RefPtr<TableCell> cell = table->cellAtIndex(5);
    cell->schedule([&](float) { ++ticks; }, "tick");
    cell->setExitCallback([&] { ++exits; });
    reloadOnTap = true;
    stage.tap({50, 60});
    EXPECT_EQ(tapped, 5);
    EXPECT_EQ(y(), -400) << "the top";
    table->setContentOffset({0, -300});
    EXPECT_EQ(table->cellAtIndex(5), cell);
    EXPECT_EQ(exits, 0);
    stage.frame(FRAME);
    EXPECT_EQ(ticks, 1);

    // Without a row it rests, with one it goes on.
    rows = 1;
    table->reloadData();
    EXPECT_TRUE(table->cellAtIndex(0));
    stage.frame(FRAME);
    EXPECT_EQ(exits, 1);
    EXPECT_EQ(ticks, 1);
    rows = 20;
    table->reloadData();
    table->setContentOffset({0, -300});
    EXPECT_EQ(table->cellAtIndex(5), cell);
    stage.frame(FRAME);
    EXPECT_EQ(ticks, 2);
}

TEST_F(TableViewTest, ForgetsAnOffsetSetBeforeItsRowsAndLeavesNoGapBelowThem) {
    rows = 0;
    table->reloadData();
    table->setContentOffset({0, 0});
    rows = 20;
    table->setVerticalFillOrder(TableView::FillOrder::BottomUp);
    table->reloadData();
    EXPECT_EQ(y(), -400);
    EXPECT_EQ(table->cellAtIndex(19)->getPositionY(), 475);
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    table->reloadData();
    table->setContentOffset({0, 0});
    rows = 19;
    table->reloadData();
    table->setContentOffset({0, -390});
    EXPECT_EQ(y(), -375);
    rows = 2;
    table->reloadData();
    table->setContentOffset({0, 0});
    EXPECT_EQ(y(), 50);
}

TEST_F(TableViewTest, RefreshesOneRowInPlace) {
    const RefPtr<TableCell> cell = table->cellAtIndex(2);
    cell->setTag(0);
    table->updateCellAtIndex(2);
    EXPECT_EQ(table->cellAtIndex(2), cell);
    EXPECT_EQ(cell->getTag(), 2);
    table->updateCellAtIndex(12);
    EXPECT_EQ(asked, 5);
}

// --- ListView

TEST(ListViewTest, KeepsTheUpperEdgeWhileRowsChange) {
    Stage stage;
    ListView* list = ListView::create();
    list->setViewSize({100, 100});
    list->setItemMargin(10);
    stage.scene()->addChild(list);
    for (int i = 0; i < 5; ++i) list->pushBackCustomItem(row(50));
    EXPECT_EQ(list->getContentOffset().y, -190);
    EXPECT_EQ(list->item(0)->getPositionY(), 240);

    list->scrollToItem(2, 0.5f);
    stage.frame(0.5f);
    EXPECT_EQ(list->getContentOffset().y, -120);
    // Rows arrive below, and one that is in view grows.
    list->pushBackCustomItem(row(50));
    list->item(2)->setContentSize({100, 70});
    EXPECT_EQ(list->getContentOffset().y, -200);
    list->scrollToPercent(100, 0);
    EXPECT_EQ(list->getContentOffset().y, 0);
    list->scrollToItem(0, 0);
    EXPECT_EQ(list->getContentOffset().y, list->minContainerOffset().y);
}

TEST(ListViewTest, ReportsATapOnARowThatCanBeTouched) {
    Stage stage;
    RefPtr<ListView> list = ListView::create();
    list->setViewSize({100, 100});
    stage.scene()->addChild(list);
    for (int i = 0; i < 3; ++i) list->pushBackCustomItem(row(50));
    list->item(1)->setTouchEnabled(true);
    std::vector<int> selected;
    list->onItemSelected = [&](ListView* view, int index) {
        selected.push_back(index);
        view->removeAllItems();
        view->removeFromParent();
    };
    stage.tap({50, 75});
    drag(stage, {50, 25}, {50, 35}, 2);
    list->scrollToPercent(0, 0);
    EXPECT_TRUE(selected.empty());
    stage.tap({50, 25});
    EXPECT_EQ(selected, std::vector<int>{1});
}

TEST(ListViewTest, DrawsTheRowsInView) {
    GlStage stage;
    ListView* list = ListView::create();
    list->setViewSize({100, 100});
    stage.scene()->addChild(list);
    for (int i = 0; i < 50; ++i) {
        Widget* ground = row(40);
        ground->addChild(ColorLayer::create(Color4B(uint8_t(i * 5), 0, 255), 100, 40));
        list->pushBackCustomItem(ground);
    }
    list->scrollToItem(30, 0);
    const auto picture = stage.shot();
    EXPECT_EQ(GlStage::at(*picture, 50, 20), Color4B(150, 0, 255));
    EXPECT_EQ(GlStage::at(*picture, 50, 99), Color4B(140, 0, 255));
    EXPECT_EQ(GlStage::at(*picture, 50, 101), Color4B::BLACK);
}

// --- PageView

TEST(PageViewTest, ReportsEachRestOnceAndKnowsItsPageAtOnce) {
    Stage stage;
    PageView* pager = PageView::create();
    pager->setContentSize({100, 100});
    stage.scene()->addChild(pager);
    for (int i = 0; i < 5; ++i) pager->addPage(row(100));
    int rests = 0;
    pager->onPageEvent = [&](PageView*) { ++rests; };

    pager->scrollToPage(3);
    pager->scrollToPage(9);
    EXPECT_EQ(pager->getCurPageIndex(), 3);
    EXPECT_EQ(pager->getPage(3)->getPositionX(), 300);
    stage.frame(0.2f);
    stage.tap({50, 50});
    EXPECT_TRUE(pager->isScrolling()) << "a tap does not turn it back";
    EXPECT_EQ(rests, 0);
    stage.frame(0.2f);
    stage.frame(FRAME);
    EXPECT_EQ(rests, 1);
    EXPECT_EQ(pager->getPage(0)->getPositionX(), -300);
    EXPECT_FALSE(pager->getPage(0)->isVisible());
    EXPECT_TRUE(pager->getPage(2)->isVisible());

    struct Case {
        float to;
        int page;
    };
    for (const auto& [to, page] : {Case{30, 3}, Case{-10, 4}, Case{-10, 4}, Case{110, 3}}) {
        rests = 0;
        drag(stage, {50, 50}, {to, 50}, 4);
        EXPECT_EQ(pager->getCurPageIndex(), page);
        stage.frames(30, FRAME);
        EXPECT_EQ(pager->getPage(page)->getPositionX(), 0);
        EXPECT_EQ(rests, 1);
    }
}
