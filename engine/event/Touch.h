#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/base/RefCounted.h"

namespace engine {

class TouchListener;

// A finger, the same object for its whole stay on the screen. Places are design points.
class Touch : public RefCounted {
public:
    int id() const { return _id; }
    const Vec2& location() const { return _location; }
    // Where it was before the last event, also at the end: taps are told by it.
    const Vec2& previous() const { return _previous; }
    const Vec2& start() const { return _start; }

private:
    friend class EventDispatcher;
    Touch(int id, const Vec2& location) : _id(id), _location(location), _previous(location), _start(location) {}

    int _id;
    Vec2 _location, _previous, _start;
    // Who has claimed the finger, in that order. Held weakly: a removed listener must die at once.
    std::vector<WeakPtr<TouchListener>> _claimants;
    bool _swallowed = false;
};

}  // namespace engine
