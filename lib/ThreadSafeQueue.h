#pragma once

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>

namespace talvek {

// Hands items from thread to thread, the oldest first. A null item is one too: the sign that nothing more will come.
template <class T>
class ThreadSafeQueue {
public:
    void push(std::unique_ptr<T> item) {
        {
            const std::lock_guard lock(_mutex);
            _items.push_back(std::move(item));
        }
        _condition.notify_one();
    }
    // Waits until there is one.
    std::unique_ptr<T> pop_wait() {
        std::unique_lock lock(_mutex);
        _condition.wait(lock, [this] { return !_items.empty(); });
        return take();
    }
    // Null if there is none.
    std::unique_ptr<T> try_pop() {
        const std::lock_guard lock(_mutex);
        return _items.empty() ? nullptr : take();
    }
    size_t size() const {
        const std::lock_guard lock(_mutex);
        return _items.size();
    }
    void clear() {
        const std::lock_guard lock(_mutex);
        _items.clear();
    }

private:
    std::unique_ptr<T> take() {
        std::unique_ptr<T> item = std::move(_items.front());
        _items.pop_front();
        return item;
    }

    mutable std::mutex _mutex;
    std::condition_variable _condition;
    std::deque<std::unique_ptr<T>> _items;
};

}  // namespace talvek
