// A frame of the story player while it types a coloured text of 200 letters, against the same box with the text at rest.

#include <benchmark/benchmark.h>

#include "app/parts/NodeLoaders.h"
#include "app/parts/novel/Novel.h"
#include "engine/file/FileUtils.h"
#include "engine/host/GlView.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

using namespace talvek;

namespace {

constexpr int LETTERS = 200;
// At the usual speed, one letter a frame.
constexpr float FRAME = 0.05f;

parts::Novel* openPlayer() {
    static GlView* const view = [] {
        GlView::configure(64, 114, true);
        GlView* const result = GlView::create("Benchmark");
        result->setDesignSize(320, 568, GlView::Policy::ShowAll);
        FileUtils::setRoots(PACKAGE, "/tmp");
        FileUtils::setSearchPaths({"assets/", ""});
        register_node_loader();
        return result;
    }();
    Engine* const engine = Engine::getInstance();
    engine->setView(view);
    engine->replace(Scene::create());
    engine->frame(0);
    auto* const player = make<parts::Novel>();
    engine->runningScene()->addChild(player);
    return player;
}

std::string coloredText() {
    std::string text;
    for (int i = 0; i < LETTERS / 10; ++i) text += "언덕 위의 <red:큰 등불>";
    return text;
}

void showFrames(benchmark::State& state, bool isTyping) {
    parts::Novel* const player = openPlayer();
    const std::string text = coloredText();
    player->setText(text);
    if (!isTyping) player->update(LETTERS * FRAME);
    int frame = 0;
    for (auto _ : state) {
        // Setting the text is part of typing it.
        if (isTyping && ++frame % LETTERS == 0) player->setText(text);
        player->update(FRAME);
        // Outside a frame the renderer takes no quads: GL, which costs both the same, is left out.
        player->visit(Engine::getInstance()->renderer(), Mat4(), 0);
    }
}

void typing(benchmark::State& state) { showFrames(state, true); }
BENCHMARK(typing)->Unit(benchmark::kMicrosecond);

void atRest(benchmark::State& state) { showFrames(state, false); }
BENCHMARK(atRest)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
