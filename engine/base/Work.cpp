/*
 * Keeps one number, shared by the whole process and guarded by a mutex, of the `Work` objects that
 * live. Constructors raise it, destructors lower it, and the one that brings it to zero wakes
 * every thread that waits in `awaitAll`.
 */
#include "engine/base/Work.h"

#include <chrono>
#include <condition_variable>
#include <mutex>

namespace engine {

namespace {

struct Count {
    std::mutex mutex;
    std::condition_variable ended;
    int value = 0;
};

// Never destroyed: workers may end after the program.
Count& count() {
    static auto* const instance = new Count;
    return *instance;
}

}  // namespace

Work::Work() {
    const std::lock_guard lock(count().mutex);
    ++count().value;
}

Work::~Work() {
    const std::lock_guard lock(count().mutex);
    if (--count().value == 0) count().ended.notify_all();
}

bool Work::isUnderWay() {
    const std::lock_guard lock(count().mutex);
    return count().value > 0;
}

bool Work::awaitAll(float seconds) {
    std::unique_lock lock(count().mutex);
    if (count().value == 0) return true;
    // The test runs again at each wake-up, so a spurious one doesn't end the wait.
    return count().ended.wait_for(lock, std::chrono::duration<float>(seconds), [] { return count().value == 0; });
}

}  // namespace engine
