#pragma once

#include <mutex>
#include <new>

namespace talvek {

// Holds the one object of a class: made on first use, from any thread, and made anew after `destroy`.
template <class T>
class Singleton {
public:
    T* get() {
        const std::lock_guard lock(_mutex);
        if (!_object) _object = new (std::nothrow) T;
        return _object;
    }
    void destroy() {
        T* object;
        {
            const std::lock_guard lock(_mutex);
            object = _object;
            _object = nullptr;
        }
        delete object;
    }

private:
    std::mutex _mutex;
    T* _object = nullptr;
};

}  // namespace talvek
