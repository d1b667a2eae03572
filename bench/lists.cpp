// A list of 500 rows is dragged from its top to its end, 30 points a frame. Time is per frame, without the GPU's part.
#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/draw/Renderer.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/widget/ListView.h"
#include "engine/widget/TableView.h"

using namespace engine;

namespace {
// Scrolls the same 500 rows with a TableView, a ListView and a bare loop. The two widgets go
// through dragFromTheTop, which sends touches to the dispatcher and runs a frame after each move;
// the loop sets positions itself and runs the same frames. Each benchmark reports its frames as
// items, so the rates can be compared even if the numbers of frames differ.
constexpr int ROWS = 500;
constexpr int PARTS = 8;
constexpr float ROW_HEIGHT = 40;
constexpr float STEP = 30;
constexpr float FRAME = 1 / 60.f;
const Size VIEW(320, 400);
// The distance from the top to the end: 500 * 40 - 400 = 19600 points.
const float WAY = ROWS * ROW_HEIGHT - VIEW.height;

// What a row of the game has at least: a ground and some pictures on it.
void fill(SceneNode* row) {
    // The parts start at x 0 to 280 and are 30 wide, so the last ends at 310, within the row's
    // 320.
    for (int i = 0; i < PARTS; ++i) {
        ColorLayer* part = ColorLayer::create(Color4B::GRAY, 30, 30);
        part->setPosition(40.f * i, 5);
        row->addChild(part);
    }
}

void show(SceneNode* list) {
    Scene* scene = Scene::create();
    scene->addChild(list);
    Engine::getInstance()->replace(scene);
    Engine::getInstance()->frame(0);
    RefCounted::drain();
}

void frame() {
    Engine::getInstance()->frame(FRAME);
    RefCounted::drain();
}

// Strokes of ten moves, until the end is reached.
int drag(ScrollView* list) {
    EventDispatcher* dispatcher = Engine::getInstance()->dispatcher();
    int frames = 0;
    // The vertical offset is negative until the end is reached, where it is 0. It is checked
    // between strokes, so the count of frames is a multiple of ten. A stroke goes from y 50 to 350
    // and so stays inside the view's height of 400.
    while (list->getContentOffset().y < 0) {
        Vec2 point(160, 50);
        dispatcher->touch(TouchPhase::Began, 0, point);
        for (int i = 0; i < 10; ++i, ++frames) {
            point.y += STEP;
            dispatcher->touch(TouchPhase::Moved, 0, point);
            frame();
        }
        dispatcher->touch(TouchPhase::Ended, 0, point);
        // Ends any movement that the release leaves, so that the next stroke starts from a list at
        // rest.
        list->stopScrolling();
    }
    return frames;
}

void dragFromTheTop(benchmark::State& state, ScrollView* list) {
    show(list);
    int64_t frames = 0;
    for (auto _ : state) {
        // Each iteration has to start at the top again; at the end, drag would return 0 at once.
        list->setContentOffset(list->minContainerOffset());
        frames += drag(list);
    }
    state.SetItemsProcessed(frames);
}

class Source : public TableDataSource {
public:
    int numberOfCellsInTableView(TableView*) override { return ROWS; }
    Size cellSizeForTable(TableView*) override { return {VIEW.width, ROW_HEIGHT}; }
    // The index is ignored because all rows look alike. A used cell comes back as it is: filling
    // it again would add eight more parts each time.
    TableCell* tableCellAtIndex(TableView* table, int) override {
        if (TableCell* used = table->dequeueCell()) return used;
        TableCell* cell = TableCell::create();
        fill(cell);
        return cell;
    }
};

void table(benchmark::State& state) {
    Source source;
    TableView* table = TableView::create(&source, VIEW);
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    dragFromTheTop(state, table);
    // Puts another scene in place of the table's while source still exists, since the table was
    // given its address.
    show(SceneNode::create());
}

void list(benchmark::State& state) {
    ListView* list = ListView::create();
    list->setViewSize(VIEW);
    // Makes all 500 rows with their 4000 parts before the clock runs, where the table makes a cell
    // when none can be reused.
    for (int i = 0; i < ROWS; ++i) {
        Widget* row = Widget::create();
        row->setContentSize({VIEW.width, ROW_HEIGHT});
        fill(row);
        list->pushBackCustomItem(row);
    }
    dragFromTheTop(state, list);
}

// The same picture for the least work: just enough rows, moved by a loop; no finger, no widgets.
void byHand(benchmark::State& state) {
    // 400 / 40 gives 10 rows, and one more is needed when the view cuts through a row at both
    // edges.
    const int shown = static_cast<int>(std::ceil(VIEW.height / ROW_HEIGHT)) + 1;
    SceneNode* window = SceneNode::create();
    std::vector<SceneNode*> rows;
    for (int i = 0; i < shown; ++i) {
        rows.push_back(SceneNode::create());
        fill(rows.back());
        window->addChild(rows.back());
    }
    show(window);
    int64_t frames = 0;
    for (auto _ : state) {
        for (float way = 0; way < WAY; way += STEP, ++frames) {
            const int first = static_cast<int>(way / ROW_HEIGHT);
            // Reuses the nodes in a ring. At way 90, rows 2 to 12 are placed; rows 11 and 12 take
            // nodes 0 and 1, whose rows have left the view. Row 2 is at y 370 and row 12 at -30,
            // both partly visible.
            for (int i = first; i < first + shown; ++i)
                rows[i % shown]->setPosition(0, VIEW.height + way - ROW_HEIGHT * static_cast<float>(i + 1));
            frame();
        }
    }
    state.SetItemsProcessed(frames);
}
}  // namespace

BENCHMARK(byHand)->Unit(benchmark::kMillisecond);
BENCHMARK(table)->Unit(benchmark::kMillisecond);
BENCHMARK(list)->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
