// Whole runs by the rules and the story files alone, with random decks and choices; and one save in the middle of a run: the
// engine thread's share beside the whole way to the disk. Run from the project's root.

#include <benchmark/benchmark.h>

#include <filesystem>

#include "bench/Memory.h"
#include "lib/LocalSave.h"
#include "tests/app/SampleRules.cpp"
#include "tests/app/parameter/produce/RunPlayer.cpp"

namespace {

void wholeRuns(benchmark::State& state) {
    RunPlayer player;
    unsigned seed = 0;
    double earlyMemory = 0;
    for (auto _ : state) {
        if (++seed == 3) earlyMemory = memoryOf(getpid(), "VmRSS");
        player.start(1 + seed % 3, seed, RunPlayer::RANDOM);
        const bool hasEnded = player.play();
        if (!player.errors.empty()) return state.SkipWithError(player.errors.begin()->c_str());
        if (!hasEnded) return state.SkipWithError("a run did not reach its end");
    }
    state.counters["memory/after 2"] = memoryOf(getpid(), "VmRSS") / earlyMemory;
    state.counters["runs"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}

// The largest record: late in the rainbow course.
void readyToSave() {
    RunPlayer player;
    player.start(3, 7, RunPlayer::SENSIBLE);
    player.play();
}

void saveOnEngineThread(benchmark::State& state) {
    readyToSave();
    for (auto _ : state) localSave().save(), localsave::waitForWriter();
}

// The same, with the time of all threads.
void saveToDisk(benchmark::State& state) { saveOnEngineThread(state); }

BENCHMARK(wholeRuns)->Unit(benchmark::kMillisecond)->Iterations(1000);
BENCHMARK(saveOnEngineThread)->Unit(benchmark::kMicrosecond)->Iterations(1000);
BENCHMARK(saveToDisk)->Unit(benchmark::kMicrosecond)->Iterations(1000)->MeasureProcessCPUTime();

}  // namespace

int main(int count, char** arguments) {
    char folder[] = "/tmp/talvek-bench-XXXXXX";
    if (!mkdtemp(folder)) return EXIT_FAILURE;
    FileUtils::setRoots(".", std::string(folder) + "/data");
    FileUtils::setSearchPaths({"assets"});
    localsave::setPassword("bench");
    sampleRules();
    RunPlayer::ownEverybody();
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
    std::filesystem::remove_all(folder);
}
