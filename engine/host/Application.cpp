/*
 * Runs the program from its command line to its exit code. `run` reads the options, launches the
 * game and enters `makeTurns`, which for each turn gathers what came from outside, lets the steps
 * act and then calls `turn`. Touches, keys and text only queue up in the shared state until the
 * next `turn` delivers them; names of pictures wait there until a frame is drawn. With a window
 * the turns follow the real clock; off-screen each counts as one frame interval, however long it
 * took.
 */
#include "engine/host/Application.h"

#include <SDL2/SDL.h>
#include <strings.h>

#include <atomic>
#include <chrono>
#include <clocale>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/base/Work.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/TextureCache.h"
#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/host/GlView.h"
#include "engine/host/Jni.h"
#include "engine/host/Steps.h"
#include "engine/host/WindowInput.h"
#include "engine/kit/Kit.h"
#include "engine/kit/Speaker.h"
#include "engine/scene/Engine.h"

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;

// After a pause (a debugger, a busy machine) the game goes on where it was.
constexpr float LONGEST_FRAME = 0.25f;

// Of the frame interval, since a screen's own may be a little longer.
constexpr float LATE = 1.25f;

// Real time for which a run without a window stands still while work is under way.
constexpr float LONGEST_STANDSTILL = 5;

enum ExitCode { GOOD = 0, NOT_LAUNCHED = 1, STEP_FAILED = 2 };

Application* theApplication = nullptr;

struct Options {
    std::string assets = "assets", data = "data";
    int width = 640, height = 1136;
    std::string seed;
    bool offscreen = false;
    std::string steps, controlUrl;
};

bool readSize(const std::string& text, Options& options) {
    char rest = 0;
    // The `%c` is there to catch a rest: `640x480` gives 2 matches, `640x480p` gives 3 and is
    // refused.
    return std::sscanf(text.c_str(), "%dx%d%c", &options.width, &options.height, &rest) == 2 && options.width > 0 &&
           options.height > 0;
}

bool readOptions(const std::vector<std::string>& arguments, Options& options) {
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        if (name == "--offscreen") {
            options.offscreen = true;
            continue;
        }
        // A name at the very end has no value. It then falls through to the last branch, where
        // even `--size` fails on the empty text.
        const bool hasValue = i + 1 < arguments.size();
        const std::string value = hasValue ? arguments[++i] : "";
        if (hasValue && name == "--assets")
            options.assets = value;
        else if (hasValue && name == "--data")
            options.data = value;
        else if (hasValue && name == "--seed")
            options.seed = value;
        else if (hasValue && name == "--do")
            options.steps = value;
        else if (hasValue && name == "--control")
            options.controlUrl = value;
        else if (name != "--size" || !readSize(value, options)) {
            logLine("Cannot make sense of %s %s", name.c_str(), value.c_str());
            return false;
        }
    }
    return true;
}

}  // namespace

struct Application::State {
    // Atomic, as `quit` may come from another thread while `makeTurns` reads it.
    std::atomic<bool> quits{false};
    bool hasWindow = false;
    bool isHandedOver = false;
    bool inBackground = false;
    bool failed = false;
    bool isKilled = false;
    bool isWorkSlow = false;
    Steps steps;
    std::vector<std::function<void()>> input;
    std::vector<std::string> pictures;
};

Application::Application() : _state(std::make_unique<State>()) { theApplication = this; }

Application::~Application() {
    // An older object must not take the registration of a newer one with it.
    if (theApplication == this) theApplication = nullptr;
}

Application* Application::getInstance() { return theApplication; }

void Application::openUrl(const std::string& url) {
    if (strncasecmp(url.c_str(), "http://", 7) != 0 && strncasecmp(url.c_str(), "https://", 8) != 0) {
        logLine("Not opened, no web page: %s", url.c_str());
        return;
    }
    kit::log("open " + url);
    if (_state->hasWindow) SDL_OpenURL(url.c_str());
}

void Application::quit() { _state->quits = true; }

void Application::kill() {
    // Set before `quits`, so that `run` finds it once the loop has ended.
    _state->isKilled = true;
    quit();
}

// --- Turns.

int Application::run(const std::vector<std::string>& arguments) {
    Options options;
    if (!readOptions(arguments, options)) return NOT_LAUNCHED;
    _state->steps.setControlUrl(options.controlUrl);
    if (!_state->steps.read(options.steps)) return NOT_LAUNCHED;
    std::setlocale(LC_ALL, "C");
    // Else no input method composes Korean.
    if (!options.offscreen) std::setlocale(LC_CTYPE, "");
    FileUtils::setRoots(options.assets, options.data);
    // Must precede the launch, which makes the view with these values.
    GlView::configure(options.width, options.height, options.offscreen);
    if (!options.seed.empty()) randomGenerator().seed(static_cast<unsigned>(std::strtoul(options.seed.c_str(), nullptr, 10)));
    const char* const standIns = std::getenv("ENGINE_STANDINS");
    TextureCache::setStandIns(standIns && std::string(standIns) == "1");

    _state->hasWindow = !options.offscreen;
    if (!didFinishLaunching() || !Engine::getInstance()->view()) {
        logLine("The application does not start");
        return NOT_LAUNCHED;
    }
    // Off-screen the turns take no real time, so there is nothing to listen to.
    if (_state->hasWindow) kit::speaker::open();
    makeTurns();
    kit::speaker::close();
    Engine* const engine = Engine::getInstance();
    // A picture asked for just as the run ends has had no frame, so one more is drawn for it.
    if (!_state->pictures.empty()) {
        engine->view()->setDrawing(true, true);
        engine->renderer()->drawFrame(engine->runningScene(), engine->notificationNode());
        writePictures();
    }
    engine->view()->setDrawing(true);
    // As a phone does it before it ends a program: the game saves now.
    if (!_state->isKilled) enterBackground();
    return _state->failed || _state->steps.hasFailed() ? STEP_FAILED : GOOD;
}

void Application::makeTurns() {
    auto last = Clock::now();
    while (!_state->quits) {
        const auto start = Clock::now();
        const std::chrono::duration<float> interval(Engine::getInstance()->getFrameInterval());
        if (_state->hasWindow)
            pollWindow(*this);
        else
            awaitAnswers(interval.count());
        _state->steps.advance(*this);
        if (_state->quits || _state->steps.hasFailed() || (!_state->hasWindow && _state->steps.isDone())) return;
        // Happens once, when the steps are done. An off-screen run has already returned by then.
        if (_state->steps.isDone() && !std::exchange(_state->isHandedOver, true)) Jni::handOver();
        const bool isKept = !_state->pictures.empty();
        Engine::getInstance()->view()->setDrawing(_state->hasWindow || isKept, isKept);
        if (!isPaused()) turn(_state->hasWindow ? std::chrono::duration<float>(start - last).count() : interval.count());
        // Also kept up while paused, so the first turn after a pause doesn't get the whole pause
        // as its time.
        last = start;
        if (!_state->hasWindow) continue;
        // With an interval of 16 ms a frame is late beyond 20 ms.
        Engine::getInstance()->view()->endFrame(Clock::now() - start > LATE * interval);
        // A time already past returns at once, and the next turn counts from its own start: lost
        // time isn't made up for.
        std::this_thread::sleep_until(start + interval);
    }
}

// Off-screen a run is the same each time: answers of the Java side, servers and workers come one turn after the question.
// Work that takes long may be waiting for the game itself, so beside that the turns go on in real time.
void Application::awaitAnswers(float turnSeconds) {
    Jni::settle();
    // Once the long wait has run out, each turn waits only for its own length until no work is
    // left; then the long wait applies again.
    _state->isWorkSlow = !Work::awaitAll(_state->isWorkSlow ? turnSeconds : LONGEST_STANDSTILL);
}

bool Application::isPaused() const { return _state->inBackground || !Engine::getInstance()->isLooping(); }

void Application::turn(float seconds) {
    Engine* const engine = Engine::getInstance();
    kit::advance(seconds);
    // The queue is taken out whole: an event that adds input changes the new queue, not the one
    // being walked, and that input is heard a turn later.
    for (const auto& event : std::exchange(_state->input, {})) event();
    // `turn(1)` gives the kit the full second but the scenes only 0.25.
    engine->frame(std::min(seconds, LONGEST_FRAME));
    // Before the swap, since the drawn frame isn't sure to be readable after it.
    writePictures();
    if (engine->view() && engine->view()->isDrawing()) engine->view()->swapBuffers();
    RefCounted::drain();
}

void Application::writePictures() {
    // All names that wait get the same frame. One that fails doesn't stop the others, but makes
    // the exit code 2.
    for (const auto& file : std::exchange(_state->pictures, {})) {
        const RefPtr<Image> image = Engine::getInstance()->renderer()->capture();
        if (image && image->savePng(file)) continue;
        logLine("No picture could be written: %s", file.c_str());
        _state->failed = true;
    }
}

// --- From outside.

void Application::touch(TouchPhase phase, int finger, const Vec2& point) {
    // Copies `point`, since the caller's may be gone when the event is delivered.
    _state->input.push_back([=] { Engine::getInstance()->dispatcher()->touch(phase, finger, point); });
}

void Application::key(int code, bool pressed) {
    _state->input.push_back([=] { Engine::getInstance()->dispatcher()->key(code, pressed); });
}

void Application::type(const std::string& text) {
    // `onText` is looked up at delivery, so the text goes to whatever is set by then.
    _state->input.push_back([this, text] { call(onText, text); });
}

void Application::enterBackground() {
    // A second call does nothing, so the one at the end of `run` doesn't tell a game twice that is
    // already in the background.
    if (std::exchange(_state->inBackground, true)) return;
    didEnterBackground();
}

void Application::enterForeground() {
    if (!std::exchange(_state->inBackground, false)) return;
    willEnterForeground();
    Engine::getInstance()->dispatcher()->dispatchAlways(CAME_TO_FOREGROUND);
}

void Application::renewContext() {
    // The programs come first, so that listeners to the event find them reloaded.
    ShaderProgram::reloadAll();
    Engine::getInstance()->dispatcher()->dispatchAlways(RENDERER_RECREATED);
}

void Application::takePicture(const std::string& file) { _state->pictures.push_back(file); }

}  // namespace engine
