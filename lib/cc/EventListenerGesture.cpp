#include "lib/cc/EventListenerGesture.h"

#include <cstdlib>

#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"

namespace talvek {

namespace {
constexpr auto TIMER = "EventListenerGesture";
constexpr float TIMER_INTERVAL = 0.05f;
}  // namespace

EventListenerGesture* EventListenerGesture::create() { return make<EventListenerGesture>(); }

EventListenerGesture::~EventListenerGesture() { letGo(); }

bool EventListenerGesture::init() {
    if (!TouchListener::init()) return false;
    onTouchBegan = [this](Touch* touch, Event*) { return began(touch); };
    onTouchMoved = [this](Touch* touch, Event*) { moved(touch); };
    onTouchEnded = [this](Touch* touch, Event* event) { ended(touch, event); };
    onTouchCancelled = [this](Touch* touch, Event* event) { cancelled(touch, event); };
    return true;
}

void EventListenerGesture::setLongTapThreshouldSeconds(float seconds) {
    if (seconds > 0) _longTapThreshold = seconds;
}

void EventListenerGesture::setSwipeThreshouldDistance(float points) {
    if (points > 0) _swipeThreshold = points;
}

EventListenerGesture* EventListenerGesture::clone() const {
    EventListenerGesture* const copy = create();
    copy->onTap = onTap;
    copy->onLongTap = onLongTap;
    copy->onLongTapEnded = onLongTapEnded;
    copy->onSwipe = onSwipe;
    copy->_longTapThreshold = _longTapThreshold;
    copy->_swipeThreshold = _swipeThreshold;
    return copy;
}

bool EventListenerGesture::began(Touch* touch) {
    call(onBegan, touch);
    if (_finger) return false;
    _finger = touch;
    _state = State::None;
    _startTime = Engine::getInstance()->seconds();
    _startLocation = _currentLocation = touch->location();
    const auto tick = [this](float seconds) { _updateInTouch(seconds); };
    Engine::getInstance()->scheduler()->schedule(tick, static_cast<void*>(this), TIMER, TIMER_INTERVAL);
    return true;
}

void EventListenerGesture::_updateInTouch(float) {
    if (_state != State::None || !_finger) {
        Engine::getInstance()->scheduler()->unschedule(static_cast<void*>(this), TIMER);
        return;
    }
    if (Engine::getInstance()->seconds() - _startTime <= _longTapThreshold) return;
    _state = State::LongTap;
    call(onLongTap, _currentLocation);
}

void EventListenerGesture::moved(Touch* touch) {
    if (_state != State::None) return;
    _currentLocation = touch->location();
    const int dx = int(_currentLocation.x - _startLocation.x), dy = int(_currentLocation.y - _startLocation.y);
    const bool isVertical = std::abs(dx) < std::abs(dy);
    if (float(std::abs(isVertical ? dy : dx)) <= _swipeThreshold) return;
    _state = State::Swipe;
    call(onSwipe, isVertical ? (dy > 0 ? UP : DOWN) : (dx > 0 ? RIGHT : LEFT));
}

void EventListenerGesture::ended(Touch* touch, Event* event) {
    // The callbacks may take the listener away or begin something new with it.
    const State state = _state;
    letGo();
    call(onEnded, touch, event);
    if (state == State::None) call(onTap, touch);
    if (state == State::LongTap) call(onLongTapEnded, touch);
}

void EventListenerGesture::cancelled(Touch* touch, Event* event) {
    letGo();
    call(onEnded, touch, event);
}

void EventListenerGesture::letGo() {
    Engine::getInstance()->scheduler()->unschedule(static_cast<void*>(this), TIMER);
    _state = State::None;
    _finger = nullptr;
}

}  // namespace talvek
