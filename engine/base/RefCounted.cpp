/*
 * Counts references and confines destruction to the engine thread. `release` lowers the count
 * while others still hold the object; the last holder destroys it, or on another thread parks it
 * in the pool with its count still at 1, for `drain` to release.
 */
#include "engine/base/RefCounted.h"

#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace {

// Raised to this before the destructor runs, so that pairs of `retain` and `release` inside it do nothing.
constexpr int DYING = 1 << 30;

struct Pool {
    std::mutex mutex;
    std::vector<RefCounted*> objects;
};

// Never destroyed: workers may still let go of objects while the process ends.
Pool& pool() {
    static Pool* const instance = new Pool;
    return *instance;
}

std::atomic<std::thread::id> engineThread{};

}  // namespace

RefCounted::~RefCounted() {
    if (!_weakLink) return;
    _weakLink->target = nullptr;
    detail::WeakLink::leave(_weakLink);
}

void RefCounted::retain() { _count.fetch_add(1, std::memory_order_relaxed); }

void RefCounted::release() {
    int count = _count.load(std::memory_order_acquire);
    while (count > 1)
        if (_count.compare_exchange_weak(count, count - 1, std::memory_order_acq_rel)) return;
    if (isEngineThread())
        destroy();
    else
        autorelease();
}

// The link is cleared before `delete`, so that weak pointers already read null while derived
// destructors run.
void RefCounted::destroy() {
    if (_weakLink) _weakLink->target = nullptr;
    _count.store(DYING, std::memory_order_relaxed);
    delete this;
}

void RefCounted::autorelease() {
    Pool& waiting = pool();
    const std::lock_guard lock(waiting.mutex);
    waiting.objects.push_back(this);
}

void RefCounted::drain() {
    std::vector<RefCounted*> objects;
    {
        Pool& waiting = pool();
        const std::lock_guard lock(waiting.mutex);
        // Swapping frees the lock before any destructor runs; one that calls `autorelease` would
        // otherwise lock the same mutex twice. Its object waits for the next drain.
        objects.swap(waiting.objects);
    }
    for (RefCounted* object : objects) object->release();
}

void RefCounted::setEngineThread() { engineThread = std::this_thread::get_id(); }

bool RefCounted::isEngineThread() {
    const std::thread::id id = engineThread;
    return id == std::thread::id() || id == std::this_thread::get_id();
}

namespace detail {

WeakLink* WeakLink::join(RefCounted* object) {
    if (!object || object->referenceCount() >= DYING) return nullptr;
    // The first user is the object itself, so the link lasts until the object and all weak
    // pointers have left.
    if (!object->_weakLink) object->_weakLink = new WeakLink{object, 1};
    ++object->_weakLink->users;
    return object->_weakLink;
}

void WeakLink::leave(WeakLink* link) {
    if (link && --link->users == 0) delete link;
}

}  // namespace detail

}  // namespace engine
