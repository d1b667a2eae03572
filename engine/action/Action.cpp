/*
 * Supplies the defaults of a plain action, which is done at once, and the clock of a timed one.
 * That clock is reset by startWithTarget, advanced by step and passed on to update as a share of
 * the duration.
 */
#include "engine/action/Action.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/SceneNode.h"

namespace engine {

namespace {
// Sums of frame times miss the end by a hair; that must not cost a frame.
constexpr float ROUNDING = 1e-5f;
}  // namespace

void Action::startWithTarget(SceneNode* target) { _target = target; }
void Action::step(float) {}
bool Action::isDone() const { return true; }
void Action::stop() { _target = nullptr; }
Action* Action::clone() const { return nullptr; }
Action* Action::reverse() const { return nullptr; }

bool IntervalAction::initWithDuration(float seconds) {
    _duration = seconds;
    return true;
}

void IntervalAction::startWithTarget(SceneNode* target) {
    Action::startWithTarget(target);
    _elapsed = 0;
    _firstTick = true;
}

void IntervalAction::step(float seconds) {
    _elapsed = _firstTick ? 0 : _elapsed + seconds;
    _firstTick = false;
    if (std::abs(_elapsed - _duration) < ROUNDING) _elapsed = _duration;
    // A duration of 0 takes the first branch, so nothing is divided by zero.
    update(_elapsed >= _duration ? 1 : _elapsed / _duration);
}

bool IntervalAction::isDone() const { return _elapsed >= _duration; }
void IntervalAction::update(float) {}

}  // namespace engine
