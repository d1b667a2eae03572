// Counters on a screen: 200 labels, 50 of which show another number in each frame, against the least that can draw the
// same letters: one array of quads in which 50 rows are written anew.

#include <benchmark/benchmark.h>

#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/file/FileUtils.h"
#include "engine/host/GlView.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"

using namespace engine;

namespace {

// Times two ways to show the same changing numbers. Both benchmarks open a new scene and hand
// showFrames a callback that writes one row. showFrames writes every row once before the clock
// runs; each iteration then rewrites 50 rows and visits the scene, so writing and visiting are
// timed together.
constexpr int LABELS = 200, CHANGING = 50;
constexpr size_t LETTERS = 8;

// The large base keeps the text at eight digits, the LETTERS that Digits::set reads: 7 gives
// "10000007". This holds for values from 0 to 89999999.
std::string number(int value) { return std::to_string(10000000 + value); }
// Four columns, filled row by row: label 5 is in column 1 of row 1, at (110, 21).
Vec2 place(int label) { return {40 + float(label % 4) * 70, 10 + float(label / 4) * 11}; }

Scene* openScene() {
    // Static, because the library may call a benchmark function several times and the view is to
    // be made once.
    static GlView* view = [] {
        GlView::configure(64, 114, true);
        GlView* result = GlView::create("Benchmark");
        result->setDesignSize(320, 568, GlView::Policy::ShowAll);
        return result;
    }();
    FileUtils::setRoots(PACKAGE, "/tmp");
    Engine::getInstance()->setView(view);
    Engine::getInstance()->replace(Scene::create());
    Engine::getInstance()->frame(0);
    return Engine::getInstance()->runningScene();
}

void showFrames(benchmark::State& state, Scene* scene, const std::function<void(int label, const std::string& text)>& set) {
    for (int i = 0; i < LABELS; ++i) set(i, number(i));
    int value = 0;
    for (auto _ : state) {
        // Takes every fourth label, 0 to 196. The value keeps counting across iterations, so a
        // label's text differs from its last one: label 4 goes from 10000004 to 10000002, then
        // 10000052.
        for (int i = 0; i < CHANGING; ++i) set(i * (LABELS / CHANGING), number(++value));
        // Outside a frame the renderer takes no quads: GL, which costs both the same, is left out.
        scene->visit(Engine::getInstance()->renderer(), Mat4(), 0);
    }
}

void labels(benchmark::State& state) {
    Scene* scene = openScene();
    std::vector<Label*> all;
    for (int i = 0; i < LABELS; ++i) {
        all.push_back(Label::create("", "fonts/TBPGothic-U.ttf", 10));
        all.back()->setPosition(place(i));
        scene->addChild(all.back());
    }
    showFrames(state, scene, [&](int label, const std::string& text) { all[label]->setString(text); });
}
BENCHMARK(labels)->Unit(benchmark::kMicrosecond);

// Ten digits side by side on one picture.
class Digits : public SceneNode {
public:
    // Overwrites the eight quads of one label in place; label 2 owns quads 16 to 23. The text
    // needs at least eight characters, each a digit, since the digit picks a tenth of the
    // texture's width: '3' spans 0.3 to 0.4.
    void set(int label, const std::string& text) {
        Vec2 pen = place(label);
        for (size_t i = 0; i < LETTERS; ++i, pen.x += 5) {
            const float left = float(text[i] - '0') * 0.1f, right = left + 0.1f;
            _quads[size_t(label) * LETTERS + i] = {{Vec3(pen), Color4B::WHITE, {left, 1}},
                                                   {{pen.x + 5, pen.y, 0}, Color4B::WHITE, {right, 1}},
                                                   {{pen.x, pen.y + 10, 0}, Color4B::WHITE, {left, 0}},
                                                   {{pen.x + 5, pen.y + 10, 0}, Color4B::WHITE, {right, 0}}};
        }
    }
    void draw(Renderer* renderer, const Mat4& transform, unsigned) override {
        renderer->addQuads(_quads.data(), _quads.size(), transform, _texture, BlendMode::premultiplied);
    }

private:
    // Full size from the start, 1600 quads, so set can index any label in any order.
    std::vector<Quad> _quads = std::vector<Quad>(LABELS * LETTERS);
    RefPtr<Texture> _texture = Texture::create(100, 20, PixelFormat::A8);
};

void byHand(benchmark::State& state) {
    Scene* scene = openScene();
    Digits* digits = make<Digits>();
    scene->addChild(digits);
    showFrames(state, scene, [&](int label, const std::string& text) { digits->set(label, text); });
}
BENCHMARK(byHand)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
