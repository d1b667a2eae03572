// How much of the game's time a run without a window plays in a second: the title, with and without drawing its frames.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "engine/host/Application.h"
#include "engine/host/GlView.h"
#include "engine/host/Jni.h"
#include "engine/scene/Engine.h"

using namespace engine;

namespace {

void playTitle(benchmark::State& state, bool draws) {
    Engine& engine = *Engine::getInstance();
    engine.view()->setDrawing(draws);
    for (auto _ : state) {
        Jni::settle();
        Application::getInstance()->turn(engine.getFrameInterval());
    }
    state.counters["game seconds"] = {double(state.iterations()) * engine.getFrameInterval(), benchmark::Counter::kIsRate};
}

}  // namespace

BENCHMARK_CAPTURE(playTitle, as_tours_do, false)->UseRealTime();
BENCHMARK_CAPTURE(playTitle, every_frame_drawn, true)->UseRealTime();

int main(int count, char** arguments) {
    benchmark::Initialize(&count, arguments);
    char folder[] = "/tmp/talvek-bench-XXXXXX";
    if (!mkdtemp(folder) || !Jni::startVm()) return EXIT_FAILURE;
    // Past the splash. There is no server, so the title stands behind the popup that says so.
    const int code = Application::getInstance()->run(
        {"--offscreen", "--assets", PACKAGE, "--data", std::string(folder) + "/data", "--do", "wait 7; kill"});
    if (code == 0) benchmark::RunSpecifiedBenchmarks();
    std::filesystem::remove_all(folder);
    std::fflush(nullptr);
    _exit(code);
}
