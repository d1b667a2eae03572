#pragma once

#include <functional>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/base/RefCounted.h"

namespace engine {

class ActionManager;
class EventDispatcher;
class GlView;
class Renderer;
class Scene;
class SceneNode;
class Scheduler;

// Runs once on the engine thread, in a later turn, in posting order. Any thread; works before there is an `Engine`.
// The sender may be gone by then, so the function must own what it uses.
void runOnEngineThread(std::function<void()> function);

// The one object that runs the game's frames: scenes, notification node, time, window size. Its first use declares the
// engine thread. Never destroyed.
class Engine {
public:
    static Engine* getInstance();

    // Scenes: a stack whose top is to run. The stack changes at once, the stage once a frame after all updates.
    void replace(Scene* scene);
    void push(Scene* scene);
    void pop();
    void popTo(size_t count);
    size_t sceneCount() const { return _scenes.size(); }
    // Null before the first change.
    Scene* runningScene() const { return _running; }

    // One tree outside all scenes, drawn above them, always on stage. Null at first.
    void setNotificationNode(SceneNode* node);
    SceneNode* notificationNode() const { return _notificationNode; }

    // One frame: posted functions, actions, updates and timers, the scene change, drawing.
    void frame(float seconds);
    // This frame's time, unscaled; 0 when updates are skipped.
    float delta() const { return _delta; }
    // All time that `frame` was given so far: for measuring short spans.
    double seconds() const { return _seconds; }
    // The next frame takes no time, which hides a slow set-up. Asked for outside `frame` it covers two.
    void setNextDeltaTimeZero(bool zero);
    // The next frame runs no actions, updates and timers.
    void skipNextUpdate() { _skipUpdate = true; }
    // The host makes no turns in between; posted functions wait.
    void stopLoop() { _looping = false; }
    void startLoop() { _looping = true; }
    bool isLooping() const { return _looping; }
    void setFrameInterval(float seconds) { _frameInterval = seconds; }
    float getFrameInterval() const { return _frameInterval; }

    // Window. The view is the host's; without one (tests, tools) the window is 320 x 568 and nothing is drawn.
    void setView(GlView* view);
    GlView* view() const { return _view; }
    Size windowSize() const;
    Size visibleSize() const { return windowSize(); }
    Vec2 visibleOrigin() const { return {}; }
    void setContentScale(float factor) { _contentScale = factor; }
    float getContentScale() const { return _contentScale; }
    // The window's size in picture pixels.
    Size windowPixels() const { return windowSize() * _contentScale; }
    void setClearColor(const Color4F& color) { _clearColor = color; }
    const Color4F& getClearColor() const { return _clearColor; }

    Scheduler* scheduler() const { return _scheduler; }
    ActionManager* actions() const { return _actions; }
    EventDispatcher* dispatcher() const { return _dispatcher; }
    // Never null; it draws nothing as long as there is no view.
    Renderer* renderer() const { return _renderer; }

private:
    Engine();
    void runPosted();
    void changeScene();

    std::vector<RefPtr<Scene>> _scenes;
    // Taken out of the stack since the last scene change.
    std::vector<RefPtr<Scene>> _removedScenes;
    RefPtr<Scene> _running;
    RefPtr<SceneNode> _notificationNode;
    GlView* _view = nullptr;
    RefPtr<Scheduler> _scheduler;
    RefPtr<ActionManager> _actions;
    EventDispatcher* _dispatcher;
    Renderer* _renderer;
    Color4F _clearColor = Color4F::BLACK;
    double _seconds = 0;
    float _delta = 0;
    float _frameInterval = 1 / 60.f;
    float _contentScale = 2;
    int _zeroFrames = 0;
    bool _inFrame = false;
    bool _skipUpdate = false;
    bool _looping = true;
};

}  // namespace engine
