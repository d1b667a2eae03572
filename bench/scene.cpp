// What the frame loop does in every frame, each beside the cheapest code that has the same effect.

#include <benchmark/benchmark.h>

#include <vector>

#include "engine/action/ActionManager.h"
#include "engine/action/Actions.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scheduler.h"

using namespace engine;

namespace {

// Pairs parts of the frame loop with plain loops: visiting a tree with multiplying matrices, the
// scheduler with direct calls of update, and the action manager with an interpolation. busyScene
// and counters supply the nodes, made before the clock runs except where building is itself the
// subject. The last two benchmarks have no counterpart. 200 groups of one parent and nine children
// give the 2000 nodes in the names.
constexpr int GROUPS = 200;
constexpr int GROUP_SIZE = 9;
constexpr int CLOCKED = 500;

// A busy screen: 200 rows of ten nodes each.
RefPtr<Scene> busyScene() {
    const RefPtr<Scene> scene = Scene::create();
    for (int i = 0; i < GROUPS; ++i) {
        const auto group = SceneNode::create();
        group->setPosition(0, float(i) * 20);
        scene->addChild(group);
        for (int j = 0; j < GROUP_SIZE; ++j) {
            const auto node = SceneNode::create();
            node->setContentSize({20, 20});
            node->setAnchor({0.5f, 0.5f});
            node->setPosition(float(j) * 20, 10);
            group->addChild(node);
        }
    }
    return scene;
}

class Counter : public SceneNode {
public:
    // Does next to nothing, so the time of a loop is mostly that of reaching the nodes.
    void update(float seconds) override { sum += seconds; }
    float sum = 0;
};

std::vector<RefPtr<Counter>> counters() {
    std::vector<RefPtr<Counter>> nodes;
    for (int i = 0; i < CLOCKED; ++i) {
        nodes.push_back(RefPtr<Counter>::adopt(new Counter));
        // Called by hand, since these nodes belong to no scene that would do it.
        nodes.back()->onEnter();
    }
    return nodes;
}

void visit2000Nodes(benchmark::State& state) {
    const auto scene = busyScene();
    // Nothing moves between iterations, so this is the cost of a screen at rest.
    for (auto _ : state) scene->visit(Engine::getInstance()->renderer(), Mat4(), 0);
    RefCounted::drain();
}
BENCHMARK(visit2000Nodes)->Unit(benchmark::kMicrosecond);

// The same matrices, multiplied and compared, without a tree.
void visit2000ByHand(benchmark::State& state) {
    struct Place {
        Vec2 position;
        Mat4 last;
    };
    // Group and children lie in one row: places 0, 10, 20 and so on are the groups.
    std::vector<Place> places(GROUPS * (GROUP_SIZE + 1));
    for (size_t i = 0; i < places.size(); ++i) places[i].position = {float(i), 10};
    int changed = 0;
    for (auto _ : state) {
        Mat4 parent;
        for (size_t i = 0; i < places.size(); ++i) {
            const Mat4 world = parent * Mat4::translation(Vec3(places[i].position));
            // The positions never change, so from the second iteration on the comparison finds no
            // difference, as in a still scene. Counting gives the comparison a result that has to
            // be kept.
            changed += world != places[i].last;
            places[i].last = world;
            // Each tenth place becomes the parent of those after it: places 1 to 9 are multiplied
            // by place 0, places 11 to 19 by place 10.
            if (i % (GROUP_SIZE + 1) == 0) parent = world;
        }
        benchmark::DoNotOptimize(changed);
    }
}
BENCHMARK(visit2000ByHand)->Unit(benchmark::kMicrosecond);

void update500Nodes(benchmark::State& state) {
    // A scheduler of its own, so that nothing else the engine has scheduled is timed.
    const auto scheduler = RefPtr<Scheduler>::adopt(new Scheduler);
    const auto nodes = counters();
    for (const auto& node : nodes) scheduler->startUpdate(node.get());
    for (auto _ : state) scheduler->update(0.016f);
}
BENCHMARK(update500Nodes)->Unit(benchmark::kMicrosecond);

void update500ByHand(benchmark::State& state) {
    const auto nodes = counters();
    for (auto _ : state)
        for (const auto& node : nodes) node->update(0.016f);
}
BENCHMARK(update500ByHand)->Unit(benchmark::kMicrosecond);

void run500Actions(benchmark::State& state) {
    const auto manager = RefPtr<ActionManager>::adopt(new ActionManager);
    const auto nodes = counters();
    // Lasts 1e9 seconds, so no action finishes during the run and each update moves all 500 nodes.
    for (const auto& node : nodes) manager->add(MoveTo::create(1e9f, Vec2(100, 100)), node);
    RefCounted::drain();
    for (auto _ : state) manager->update(0.016f);
}
BENCHMARK(run500Actions)->Unit(benchmark::kMicrosecond);

void run500ByHand(benchmark::State& state) {
    const auto nodes = counters();
    float elapsed = 0;
    for (auto _ : state) {
        elapsed += 0.016f;
        // The same move as above, from the origin to (100, 100), with the fraction worked out from
        // one shared clock.
        for (const auto& node : nodes) node->setPosition(Vec2().lerp({100, 100}, elapsed / 1e9f));
    }
}
BENCHMARK(run500ByHand)->Unit(benchmark::kMicrosecond);

// Not in every frame, but it must not cost one: a finger comes down, a screen is built and thrown away.
void pressOn2000Nodes(benchmark::State& state) {
    Engine* const engine = Engine::getInstance();
    engine->replace(busyScene());
    // Runs a frame after the replacement, before the listener is tied to runningScene().
    engine->frame(0);
    const auto listener = TouchListener::create();
    engine->dispatcher()->add(listener, engine->runningScene());
    for (auto _ : state) {
        // Both halves of a press are in one iteration, so no finger stays down for the next. The
        // listener is given no callbacks, which leaves the work of dispatching.
        engine->dispatcher()->touch(TouchPhase::Began, 0, {});
        engine->dispatcher()->touch(TouchPhase::Ended, 0, {});
    }
    RefCounted::drain();
}
BENCHMARK(pressOn2000Nodes)->Unit(benchmark::kMicrosecond);

void buildAndDrop2000Nodes(benchmark::State& state) {
    for (auto _ : state) {
        const auto scene = busyScene();
        // Enters and leaves by direct calls, without the engine, so no frame is timed with them.
        scene->onEnter();
        scene->onExit();
        // Taking the tree apart and draining are inside the loop, so the time covers a screen's
        // end as well as its making.
        scene->removeAllChildren();
        RefCounted::drain();
    }
}
BENCHMARK(buildAndDrop2000Nodes)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
