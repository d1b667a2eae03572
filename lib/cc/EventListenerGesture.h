#pragma once

#include <functional>

#include "engine/event/Listeners.h"
#include "engine/event/Touch.h"
#include "lib/Names.h"

namespace talvek {

// Makes one gesture of each touch: a tap, a long tap or a swipe. The owner adds it to the event dispatcher. A second
// finger counts for nothing while the first is down.
class EventListenerGesture : public TouchListener {
public:
    enum SwipeDirection { UP = 1, DOWN, LEFT, RIGHT };

    static EventListenerGesture* create();
    ~EventListenerGesture() override;
    bool init() override;

    // Every touch, whatever becomes of it.
    std::function<void(Touch*)> onBegan;
    std::function<void(Touch*, Event*)> onEnded;
    std::function<void(Touch*)> onTap;
    // While the finger is still down, with its place in the world.
    std::function<void(const Vec2&)> onLongTap;
    std::function<void(Touch*)> onLongTapEnded;
    // Once, as soon as the finger has gone far enough.
    std::function<void(SwipeDirection)> onSwipe;

    // Only values above 0 count.
    void setLongTapThreshouldSeconds(float seconds);
    void setSwipeThreshouldDistance(float points);

    // Without `onBegan` and `onEnded`.
    EventListenerGesture* clone() const override;
    bool checkAvailable() const override { return onTouchBegan != nullptr; }

private:
    enum class State { None, LongTap, Swipe };

    bool began(Touch* touch);
    void moved(Touch* touch);
    void ended(Touch* touch, Event* event);
    void cancelled(Touch* touch, Event* event);
    void letGo();
    void _updateInTouch(float seconds);

    float _longTapThreshold = 0.1f;
    float _swipeThreshold = 10;
    double _startTime = 0;
    Vec2 _startLocation, _currentLocation;
    State _state = State::None;
    // Weak, because a listener that is removed in the middle of a touch is not told its end.
    WeakPtr<Touch> _finger;
};

}  // namespace talvek
