#pragma once

#include <functional>

namespace talvek {

// A number on its way from one value to another; its owner lets the time pass. At first it rests.
template <class T>
struct ProgressiveNumber {
    T from{}, to{};
    // From 0 to 1, and how much of it passes in a second; 0 while it rests.
    float progress = 1;
    float rate = 0;
    // Bends the progress; empty is straight.
    std::function<float(float)> easing;

    // Without time it is there at once.
    void start(T first, T last, float seconds) {
        from = first;
        to = last;
        progress = 0;
        if (seconds > 0)
            rate = 1 / seconds;
        else
            finish();
    }
    void finish() {
        progress = 1;
        rate = 0;
        from = to;
    }
    bool isMoving() const { return rate > 0; }
    void advance(float seconds) {
        if (!isMoving()) return;
        progress += seconds * rate;
        if (progress >= 1) finish();
    }
    T value() const {
        if (progress <= 0) return from;
        return T(from + (to - from) * (easing ? easing(progress) : progress));
    }
};

}  // namespace talvek
