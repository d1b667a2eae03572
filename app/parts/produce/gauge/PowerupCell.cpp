/*
 * Turns touches into taps, long presses and repeats, which are reported through callbacks. A touch
 * that is accepted starts the updates that measure the hold, and its end stops them.
 */
#include "app/parts/produce/gauge/PowerupCell.h"

#include "engine/event/EventDispatcher.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

constexpr float PRESSED_SCALE = 1.3f;
constexpr float LONG_PRESS_SECONDS = 1, REPEAT_SECONDS = 0.3f;

}  // namespace

PowerupCell::ExperimentPoint PowerupCell::getLastUsedExp() const {
    return ASSERTED(!_usedExpHistory.empty()) ? _usedExpHistory.back() : ExperimentPoint();
}

bool PowerupCell::onTouchBegan(Touch* touch, Event*) {
    if (!_touchEnabled || !worldBox().contains(touch->location())) return false;
    setScale(PRESSED_SCALE);
    _longPressed = _cancelled = false;
    _holdTime = 0;
    startUpdate();
    return true;
}

void PowerupCell::update(float seconds) {
    if (_cancelled) return;
    _holdTime += seconds;
    // The first call comes after more than 1 second. The time isn't reset then, so the first
    // repeat follows at the next update, and later ones come whenever more than 0.3 seconds have
    // passed.
    if (_holdTime <= (_longPressed ? REPEAT_SECONDS : LONG_PRESS_SECONDS)) return;
    if (!std::exchange(_longPressed, true)) return call(_longPressCallback, this);
    _holdTime = 0;
    call(_repeatCallback, this);
}

void PowerupCell::onTouchEnded(Touch*, Event*) {
    stopUpdate();
    // A long press reports its release even when cancelled; a cancelled short one reports nothing.
    if (_longPressed)
        call(_longPressReleaseCallback, this);
    else if (!_cancelled)
        call(_tapCallback, this);
}

}  // namespace talvek::parts
