// A list row of 60 nodes from a layout beside the same tree made by hand, and timelines at play.

#include <benchmark/benchmark.h>

#include <cstring>

#include "engine/action/ActionManager.h"
#include "engine/draw/Sprite.h"
#include "engine/file/FileUtils.h"
#include "engine/layout/LayoutNode.h"
#include "engine/layout/LayoutReader.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "engine/widget/ControlButton.h"

using namespace engine;

namespace {

// Builds one tree in two ways, by calls in addGroup and by reading TEXT, and separately times the
// timelines that TEXT holds. The two descriptions must stay alike in nodes, sizes and places, or
// the builders no longer do comparable work. Each of the ten groups has two sprites, two labels
// and a button, which with the group itself makes the 60 nodes.
constexpr auto FONT = "fonts/TBPGothic-U.ttf";
constexpr auto TEXT =
    R"({"size": [320, 200], "nodes": {"group{0-9}": {"size": [320, 20], "at": [0, 0], "step": [0, 20], "nodes": {
    "icon, frame": {"image": "", "size": [20, 20], "at": [10, 10], "step": [30, 0]},
    "name, level": {"text": "Lv. 80", "fontSize": 12, "at": [100, 10], "step": [60, 0]},
    "button": {"class": "ControlButton", "image": "", "title": "OK", "size": [60, 20], "at": [280, 10]}}}},
    "timelines": {"in": {"next": "in", "tracks": {
        "group0.move": [[0, [0, 40]], [1, [0, 0], "out"]], "group1.opacity": [[0, 0], [1, 255]], "group2.scale": [[0, 2], [1, 1]],
        ".rotation": [[0, 0], [1, 360]]}}}})";

// The length leaves out the terminating null, so the reader gets nothing but the JSON.
std::shared_ptr<ByteBuffer> bytes() { return std::make_shared<ByteBuffer>(TEXT, std::strlen(TEXT)); }

void prepare() {
    FileUtils::setRoots(PACKAGE, "");
    FileUtils::setSearchPaths({"assets/", ""});
}

// Returns the node in its own type, not as a SceneNode, so that a caller can go on with calls such
// as setAlignment or titleLabel.
template <class T>
T* add(SceneNode* parent, T* node, const char* name, float x, float y) {
    node->setName(name);
    node->setPosition(x, y);
    parent->addChild(node);
    return node;
}

void addGroup(SceneNode* root, int row) {
    // Matches the "step" of the groups in TEXT: row 3 is at y 60.
    SceneNode* group = add(root, SceneNode::create(), "group", 0, row * 20.f);
    group->setContentSize({320, 20});
    for (int i = 0; i < 2; i++) {
        add(group, Sprite::create(), "icon", 10 + 30.f * i, 10)->setContentSize({20, 20});
        auto* label = add(group, Label::create("Lv. 80", FONT, 12), "name", 100 + 60.f * i, 10);
        label->setAlignment(HorizontalAlign::Center, VerticalAlign::Center);
    }
    auto* button = add(group, ControlButton::create(), "button", 280, 10);
    button->titleLabel()->setFont(FONT, 15);
    button->setTitle("OK");
    button->setPreferredSize({60, 20});
}

void byHand(benchmark::State& state) {
    prepare();
    for (auto _ : state) {
        SceneNode* root = SceneNode::create();
        root->setContentSize({320, 200});
        for (int i = 0; i < 10; i++) addGroup(root, i);
        // Inside the timed loop here and in fromLayout, so both builders carry the cost of
        // draining.
        RefCounted::drain();
    }
}
BENCHMARK(byHand);

void fromLayout(benchmark::State& state) {
    prepare();
    // Made before the loop, so that filling the buffer is not timed as part of the reading.
    const auto layout = bytes();
    for (auto _ : state) {
        if (!LayoutReader::readBytes(layout, "row")) state.SkipWithError("no layout");
        RefCounted::drain();
    }
}
BENCHMARK(fromLayout);

// A frame with 50 of them.
void timelines(benchmark::State& state) {
    prepare();
    Engine::getInstance()->replace(Scene::create());
    Engine::getInstance()->frame(0);
    for (int i = 0; i < 50; i++) {
        auto* node = dynamic_cast<LayoutNode*>(LayoutReader::readBytes(bytes(), "row"));
        node->timelines()->run("in");
        Engine::getInstance()->runningScene()->addChild(node);
    }
    // Drains what the setup left behind before the clock starts.
    RefCounted::drain();
    // Advances the actions alone, without a visit or a draw. The tracks last one second, so 60
    // iterations go through them about once.
    for (auto _ : state) Engine::getInstance()->actions()->update(1 / 60.f);
}
BENCHMARK(timelines);

}  // namespace

BENCHMARK_MAIN();
