#pragma once

#include <thread>
#include <utility>

namespace engine {

// Marks, as long as it lives, that another thread is doing something whose result the game waits for: a request, a
// download. A run that makes its frames as fast as it can gives such work the real time that it needs. Any thread.
class Work {
public:
    Work();
    Work(const Work&) : Work() {}
    Work& operator=(const Work&) = default;
    ~Work();

    static bool isUnderWay();
    // Until none is under way. False if the time runs out first.
    static bool awaitAll(float seconds);
};

// Runs the function on a thread of its own, which nobody joins; it counts as `Work`.
template <class Function>
void runOnWorker(Function function) {
    std::thread([work = Work(), function = std::move(function)]() mutable { function(); }).detach();
}

}  // namespace engine
