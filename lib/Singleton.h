#pragma once

#include <atomic>
#include <mutex>
#include <new>

namespace talvek {

// What all holders share: they are known together, so that a test can begin without any of their objects.
class SingletonBase {
public:
    virtual void destroy() = 0;
    // The youngest first, and also those that are made meanwhile.
    static void destroyAll();

protected:
    ~SingletonBase() = default;
    void remember();
};

// Holds the one object of a class: made on first use, from any thread, and made anew after `destroy`.
template <class T>
class Singleton final : public SingletonBase {
public:
    T* get() {
        if (T* const object = _object.load(std::memory_order_acquire)) return object;
        const std::lock_guard lock(_mutex);
        if (!_object) {
            _object = new (std::nothrow) T;
            remember();
        }
        return _object;
    }
    void destroy() override {
        T* object;
        {
            const std::lock_guard lock(_mutex);
            object = _object.exchange(nullptr);
        }
        delete object;
    }

private:
    std::mutex _mutex;
    std::atomic<T*> _object{nullptr};
};

}  // namespace talvek
