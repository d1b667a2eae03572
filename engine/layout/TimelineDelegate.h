#pragma once

#include <string>

namespace engine {

// Hears the ends of timelines.
class TimelineDelegate {
public:
    // A timeline that follows by itself has begun already. Everything is allowed inside: starting another timeline,
    // removing the node, changing the delegate.
    virtual void completedAnimationSequenceNamed(const std::string& name) = 0;

protected:
    ~TimelineDelegate() = default;
};

}  // namespace engine
