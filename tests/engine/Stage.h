#pragma once

#include "engine/base/RefCounted.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

// A fresh, empty scene on stage, and time that passes by hand. Works without a view.
class Stage {
public:
    Stage() {
        engine->dispatcher()->setEnabled(true);
        engine->setNextDeltaTimeZero(false);
        show(engine::Scene::create());
    }
    // What the test has put on stage dies here.
    ~Stage() { show(engine::Scene::create()); }
    Stage(const Stage&) = delete;

    engine::Engine* const engine = engine::Engine::getInstance();
    engine::EventDispatcher* const dispatcher = engine->dispatcher();
    engine::Scene* scene() const { return engine->runningScene(); }

    // Makes it the only scene, on stage at once.
    void show(engine::Scene* next) {
        engine->popTo(1);
        engine->replace(next);
        frame(0);
    }

    // One turn of the host's loop, without its input.
    void frame(float seconds = 0.1f) {
        engine->frame(seconds);
        engine::RefCounted::drain();
    }
    void frames(int count, float seconds = 0.1f) {
        for (int i = 0; i < count; ++i) frame(seconds);
    }

    void press(const engine::Vec2& point, int finger = 0) { dispatcher->touch(engine::TouchPhase::Began, finger, point); }
    void drag(const engine::Vec2& point, int finger = 0) { dispatcher->touch(engine::TouchPhase::Moved, finger, point); }
    void lift(const engine::Vec2& point, int finger = 0) { dispatcher->touch(engine::TouchPhase::Ended, finger, point); }
    void tap(const engine::Vec2& point) {
        press(point);
        lift(point);
    }
};
