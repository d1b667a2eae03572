/*
 * Runs the game frame by frame and keeps the stack of scenes. Each `frame` works out its time,
 * runs the posted functions, lets the scheduler step actions and updates, brings the stage in line
 * with the stack and then draws. Calls that alter the stack only edit lists; `changeScene` makes
 * the exit, enter and clean-up calls once the updates are done. Other threads hand in work through
 * `posted`, whose list is guarded by a mutex.
 */
#include "engine/scene/Engine.h"

#include <curl/curl.h>
#include <openssl/crypto.h>

#include <algorithm>
#include <mutex>

#include "engine/action/ActionManager.h"
#include "engine/draw/Renderer.h"
#include "engine/event/EventDispatcher.h"
#include "engine/host/GlView.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scheduler.h"

namespace engine {

namespace {

constexpr Size SIZE_WITHOUT_VIEW(320, 568);

struct Posted {
    std::mutex mutex;
    std::vector<std::function<void()>> functions;
};

// Never destroyed: workers may still post while the process ends.
Posted& posted() {
    static Posted* const instance = new Posted;
    return *instance;
}

}  // namespace

void runOnEngineThread(std::function<void()> function) {
    if (!function) return;
    Posted& waiting = posted();
    const std::lock_guard lock(waiting.mutex);
    waiting.functions.push_back(std::move(function));
}

Engine* Engine::getInstance() {
    static Engine* const instance = new Engine;
    return instance;
}

Engine::Engine()
    : _scheduler(RefPtr<Scheduler>::adopt(new Scheduler)),
      _actions(RefPtr<ActionManager>::adopt(new ActionManager)),
      _dispatcher(new EventDispatcher),
      _renderer(new Renderer) {
    RefCounted::setEngineThread();
    // The network threads run on while the process ends, so what they use is not cleaned up.
    OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);
    // After the call above, since curl may set up OpenSSL itself and the exit option counts only
    // in the first set-up.
    curl_global_init(CURL_GLOBAL_DEFAULT);
    // The first entry, so that all actions step before all updates.
    _scheduler->startUpdate(_actions.get());
}

// --- Scenes.

void Engine::replace(Scene* scene) {
    if (!scene) return;
    if (!_scenes.empty()) {
        // `changeScene` cleans it up, unless it is in the stack again by then, as when a scene
        // replaces itself.
        _removedScenes.push_back(_scenes.back());
        _scenes.pop_back();
    }
    _scenes.emplace_back(scene);
}

void Engine::push(Scene* scene) {
    if (scene) _scenes.emplace_back(scene);
}

void Engine::pop() {
    if (!_scenes.empty()) popTo(_scenes.size() - 1);
}

void Engine::popTo(size_t count) {
    // The last scene stays: with three scenes `pop` asks for 2, with one it asks for 0, which
    // counts as 1.
    while (_scenes.size() > std::max<size_t>(count, 1)) {
        _removedScenes.push_back(_scenes.back());
        _scenes.pop_back();
    }
}

void Engine::changeScene() {
    const auto cleanUpIfLeft = [this](Scene* scene) {
        if (scene != _running && std::find(_scenes.begin(), _scenes.end(), scene) == _scenes.end()) scene->cleanUp();
    };
    // The list is emptied first, for a clean-up may remove more scenes; those wait for the next
    // frame. The running scene is passed over here, as it must exit before its clean-up.
    for (const auto& scene : std::exchange(_removedScenes, {})) cleanUpIfLeft(scene);
    if (_scenes.empty() || _scenes.back() == _running) return;

    // Held by itself, for the calls below may change the stack once more.
    const RefPtr<Scene> next(_scenes.back());
    if (_running) {
        _running->onExit();
        const RefPtr<Scene> old = std::exchange(_running, next);
        // A scene that was merely covered by `push` is still in the stack and is not cleaned up.
        cleanUpIfLeft(old);
    }
    _running = next;
    next->onEnter();
    if (next->isOnStage()) next->onEnterTransitionDidFinish();
}

void Engine::setNotificationNode(SceneNode* node) {
    if (node == _notificationNode) return;
    const RefPtr<SceneNode> old = _notificationNode;
    _notificationNode = node;
    if (old && old->isOnStage()) old->onExit();
    if (!node) return;
    if (!node->isOnStage()) node->onEnter();
    if (node->isOnStage() && !node->_enterFinished) node->onEnterTransitionDidFinish();
}

// --- Frames.

void Engine::runPosted() {
    std::vector<std::function<void()>> functions;
    {
        Posted& waiting = posted();
        const std::lock_guard lock(waiting.mutex);
        // Swapped out so that the functions run without the lock; what they post waits for the
        // next frame.
        functions.swap(waiting.functions);
    }
    for (auto& function : functions) {
        function();
        // Frees what the function held before the next one runs.
        function = nullptr;
    }
}

// Inside a frame the count has already been lowered, so 1 covers the next frame; outside, 2 covers
// the next two.
void Engine::setNextDeltaTimeZero(bool zero) { _zeroFrames = !zero ? 0 : std::max(_zeroFrames, _inFrame ? 1 : 2); }

void Engine::frame(float seconds) {
    _inFrame = true;
    // Reset before anything runs, so that a request made during this frame counts for the next.
    const bool skipped = std::exchange(_skipUpdate, false);
    _seconds += seconds;
    _delta = skipped || _zeroFrames > 0 ? 0 : seconds;
    _zeroFrames = std::max(0, _zeroFrames - 1);
    runPosted();
    if (!skipped) _scheduler->update(_delta);
    changeScene();
    // Held, since a visit may put another one in its place.
    const RefPtr<SceneNode> above(_notificationNode);
    _renderer->drawFrame(_running, above);
    _inFrame = false;
}

// --- Window.

void Engine::setView(GlView* view) { _view = view; }
Size Engine::windowSize() const { return _view ? _view->designSize() : SIZE_WITHOUT_VIEW; }

}  // namespace engine
