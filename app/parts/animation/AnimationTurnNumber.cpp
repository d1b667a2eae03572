/*
 * Counts by a step on the engine's scheduler, as this is no node. The step holds a bare `this`, so
 * the destructor must take it off.
 */
#include "app/parts/animation/AnimationTurnNumber.h"

#include <algorithm>

#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"

namespace talvek::parts {

AnimationTurnNumber::~AnimationTurnNumber() { Engine::getInstance()->scheduler()->unschedule(this, KEY_ANIMATION); }

void AnimationTurnNumber::start(int from, int to, float duration) {
    _target = to;
    // From 0 to 100 in 1 second with ticks of 0.25, it shows 0, 25, 50, 75 and then 100 through
    // `finish`. A duration of zero starts with a full share, so nothing is divided by it.
    const auto step = [this, from, to, duration, share = duration > 0 ? 0.f : 1.f](float seconds) mutable {
        if (share >= 1 || from == to) return finish();
        // In double every whole number of the way is exact.
        show(int(from + (double(to) - from) * double(share)));
        share = std::min(1.f, share + seconds / duration);
    };
    Engine::getInstance()->scheduler()->schedule(step, this, KEY_ANIMATION);
}

void AnimationTurnNumber::finish() {
    // Unscheduled before the callback, which may therefore call `start` again.
    Engine::getInstance()->scheduler()->unschedule(this, KEY_ANIMATION);
    show(_target);
    call(_finishCallback);
}

void AnimationTurnNumber::show(int value) {
    if (_label) _label->setString(_prefix + std::to_string(value));
}

}  // namespace talvek::parts
