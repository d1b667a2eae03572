#pragma once

#include <deque>
#include <functional>
#include <type_traits>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek {

// Takes steps in turn, such as popups that follow one another. Each gets a `done`, which lets the next one begin:
//
//     OneByOne* const steps = OneByOne::create(this);
//     steps->add(this, &Result::showTime, &Result::showLevelup);
//     steps->add([reward](const OneByOne::Done& done) { tellReward(*reward, done); });
//
// A step begins only while its owner is on stage, never within the call of `done`, and may use the owner's bare `this`.
// `done` may be called at once, twice, or when all has gone.
class OneByOne : public SceneNode {
public:
    using Done = std::function<void()>;
    using Step = std::function<void(const Done& done)>;

    // Begins in the next frame, and leaves its owner after the last step.
    static OneByOne* create(SceneNode* owner);
    // Steps may add more.
    void add(Step step) { _steps.push_back(std::move(step)); }
    // Methods of one object. Those that take no `done` are done when they return.
    template <class Object, class... Methods>
    void add(Object* object, Methods... methods);

    void update(float seconds) override;

private:
    template <class Object, class Method>
    static Step bind(Object* object, Method method);

    std::deque<Step> _steps;
    int _stepsBegun = 0;
    bool _isWaiting = false;
};

template <class Object, class... Methods>
void OneByOne::add(Object* object, Methods... methods) {
    (add(bind(object, methods)), ...);
}

template <class Object, class Method>
OneByOne::Step OneByOne::bind(Object* object, Method method) {
    if constexpr (std::is_invocable_v<Method, Object*>)
        return [=](const Done& done) { (object->*method)(), done(); };
    else
        return [=](const Done& done) { (object->*method)(done); };
}

}  // namespace talvek
