// The whole game with its server, and steps that measure it; the launcher starts it, see README.md.
//
//   scenes                   a table of all scenes, and a picture of each. Fails if a frame costs too much undrawn
//   rounds EARLY LAST        so many rounds through all scenes. Fails if memory grows after the early one
//   repeat EARLY LAST STEPS  the same for "STEP & STEP"
#include <GLES2/gl2.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <sstream>

#include "app/scene/SceneManager.h"
#include "bench/Memory.h"
#include "bench/SceneVisits.h"
#include "engine/base/Work.h"
#include "engine/draw/Renderer.h"
#include "engine/host/Application.h"
#include "engine/host/GlView.h"
#include "engine/host/Jni.h"
#include "engine/host/Steps.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/Assert.h"

using namespace talvek;
using engine::Steps;
using visits::Visit;

namespace {

constexpr double MOST_UNDRAWN_SHARE = 0.25, MOST_GROWTH = 1.05;
constexpr int TIMED_ROUNDS = 5, UNDRAWN_FRAMES = 60, DRAWN_FRAMES = 6;
// Enough for an answer to lead to the next request.
constexpr int QUIET_TURNS = 3;
// A battle, for one, builds itself in its first frames.
constexpr int OPENING_FRAMES = 15;
constexpr float LONGEST_WORK = 5;
constexpr double MEGABYTE = 1 << 20;

std::atomic<bool> hadMistake = false;

Engine& game() { return *Engine::getInstance(); }

double cpuSeconds(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

// In use now. A renderer without a graphics card keeps its textures there too.
double heapMegabytes() {
    const struct mallinfo2 heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / MEGABYTE;
}

// --- Playing.

void turn(bool isDrawn = false) {
    game().view()->setDrawing(isDrawn);
    Application::getInstance()->turn(game().getFrameInterval());
    if (isDrawn) glFinish();
}

void awaitAnswers() {
    Jni::settle();
    engine::Work::awaitAll(LONGEST_WORK);
}

void turnUntilAnswered() {
    for (int quiet = 0; quiet < QUIET_TURNS; ++quiet) {
        turn();
        if (engine::Work::isUnderWay()) quiet = -1;
        awaitAnswers();
    }
}

bool play(const std::string& text, const std::string& controlUrl = "") {
    Steps steps;
    steps.setControlUrl(controlUrl);
    if (!steps.read(text)) return false;
    for (steps.advance(*Application::getInstance()); !steps.isDone(); steps.advance(*Application::getInstance())) {
        turn();
        awaitAnswers();
    }
    return !steps.hasFailed();
}

void showEmptyScene() {
    game().popTo(1);
    game().replace(Scene::create());
    turnUntilAnswered();
    scene::Manager::purgeCachedData();
}

void open(const Visit& visit, RefCounted* argument) {
    scene::Manager::getInstance()->changeScene(visit.scene, argument, scene::Manager::REPLACE);
    for (int frame = 0; frame < OPENING_FRAMES; ++frame) {
        turn();
        awaitAnswers();
    }
    turnUntilAnswered();
}

bool comeToRest(const Visit& visit) { return play(visit.stepsToRest + "; scene " + visit.scene); }

// --- The table.

// Seconds of the processor. Drawing counts with all its threads, the rest with the engine's.
struct Costs {
    double opening = 0, undrawn = 0, drawn = 0, megabytes = 0;
};

double timeFrames(int count, bool areDrawn) {
    const clockid_t clock = areDrawn ? CLOCK_PROCESS_CPUTIME_ID : CLOCK_THREAD_CPUTIME_ID;
    turn(areDrawn);
    const double start = cpuSeconds(clock);
    for (int frame = 0; frame < count; ++frame) turn(areDrawn);
    return (cpuSeconds(clock) - start) / count;
}

bool measure(const Visit& visit, std::vector<Costs>& results) {
    showEmptyScene();
    Costs& costs = results.emplace_back();
    RefCounted* const argument = visit.argument();
    const double heapBefore = heapMegabytes(), start = cpuSeconds(CLOCK_THREAD_CPUTIME_ID);
    open(visit, argument);
    costs.opening = cpuSeconds(CLOCK_THREAD_CPUTIME_ID) - start;
    if (!comeToRest(visit)) return false;
    costs.megabytes = heapMegabytes() - heapBefore;
    costs.undrawn = timeFrames(UNDRAWN_FRAMES, false);
    costs.drawn = timeFrames(DRAWN_FRAMES, true);
    return true;
}

double median(std::vector<Costs> results, double Costs::*figure) {
    std::sort(results.begin(), results.end(), [figure](const Costs& a, const Costs& b) { return a.*figure < b.*figure; });
    return results[results.size() / 2].*figure;
}

bool printTable() {
    // The first round warms up.
    for (const Visit& visit : visits::ALL) {
        showEmptyScene();
        open(visit, visit.argument());
        if (!comeToRest(visit)) return false;
        Application::getInstance()->takePicture(visit.scene + ".png");
        turn(true);
    }
    std::vector<std::vector<Costs>> results(visits::ALL.size());
    for (int round = 0; round < TIMED_ROUNDS; ++round)
        for (size_t i = 0; i < results.size(); ++i)
            if (!measure(visits::ALL[i], results[i])) return false;

    bool isFast = true;
    std::printf("| scene | opens, ms | undrawn, us | drawn, ms | undrawn/drawn | MB |\n|---|--:|--:|--:|--:|--:|\n");
    for (size_t i = 0; i < results.size(); ++i) {
        const double undrawn = median(results[i], &Costs::undrawn), drawn = median(results[i], &Costs::drawn);
        std::printf("| %s | %.1f | %.0f | %.1f | %.2f %% | %.1f |\n", visits::ALL[i].scene.c_str(),
                    1e3 * median(results[i], &Costs::opening), 1e6 * undrawn, 1e3 * drawn, 100 * undrawn / drawn,
                    median(results[i], &Costs::megabytes));
        isFast &= undrawn <= MOST_UNDRAWN_SHARE * drawn;
    }
    return isFast;
}

// --- Memory.

bool visitAll() {
    for (const Visit& visit : visits::ALL) {
        open(visit, visit.argument());
        if (!comeToRest(visit)) return false;
        showEmptyScene();
    }
    return true;
}

bool keepsMemory(int early, int last, const std::function<bool()>& playRound) {
    double earlyHeap = 0, earlyResident = 0, heap = 0, resident = 0;
    for (int round = 1; round <= last; ++round) {
        if (!playRound()) return false;
        // What the last round happened to leave in the caches is no growth.
        scene::Manager::purgeCachedData();
        // What is free would count as resident, more or less of it by chance.
        malloc_trim(0);
        heap = heapMegabytes(), resident = memoryOf(getpid(), "VmRSS");
        if (round == early) earlyHeap = heap, earlyResident = resident;
        if (round % early == 0) std::printf("After %3d: heap %.2f MB, resident %.1f MB\n", round, heap, resident);
        std::fflush(stdout);
    }
    std::printf("%d against %d: heap %.3f, resident %.3f\n", last, early, heap / earlyHeap, resident / earlyResident);
    return heap <= MOST_GROWTH * earlyHeap && resident <= MOST_GROWTH * earlyResident;
}

// --- The steps. Each makes its own turns.

Steps::Action asStep(std::function<bool()> function) {
    return [function](Application&) { return function() ? Steps::Progress::Done : Steps::Progress::Failed; };
}

Steps::Action readRepeated(const std::string& text, const std::string& controlUrl) {
    std::istringstream words(text);
    int early = 0, last = 0;
    if (!(words >> early >> last) || early < 1 || last < early) return nullptr;
    std::string steps;
    std::getline(words >> std::ws, steps);
    std::replace(steps.begin(), steps.end(), '&', ';');
    return asStep([=] { return keepsMemory(early, last, [&] { return steps.empty() ? visitAll() : play(steps, controlUrl); }); });
}

}  // namespace

// Takes the place of the library's: a scene that was opened wrongly gives wrong figures.
void talvek::assertFailed(const char* expression, const char* file, int line) {
    std::fprintf(stderr, "MISTAKE %s:%d: %s\n", file, line, expression);
    hadMistake = true;
}

int main(int count, char** arguments) {
    if (!Jni::startVm()) return EXIT_FAILURE;
    Steps::teach("scenes", [](const std::string&, const std::string&) { return asStep(printTable); });
    Steps::teach("rounds", readRepeated);
    Steps::teach("repeat", readRepeated);
    const int code = Application::getInstance()->run({arguments + 1, arguments + count});
    // Detached threads and the Java VM still use what destructors at exit would take away.
    std::fflush(nullptr);
    _exit(code == 0 && hadMistake ? EXIT_FAILURE : code);
}
