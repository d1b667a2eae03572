#pragma once

#include <atomic>
#include <cstddef>
#include <functional>
#include <new>
#include <type_traits>
#include <utility>

namespace engine {

namespace detail {
struct WeakLink;
}

// Base of everything that is shared by count. The count is 1 at birth; the last `release` destroys, always on the
// engine thread: what another thread lets go of last is handed over and dies at the end of a turn.
class RefCounted {
public:
    RefCounted() = default;
    RefCounted(const RefCounted&) = delete;
    RefCounted& operator=(const RefCounted&) = delete;
    virtual ~RefCounted();

    void retain();
    void release();
    // One `release` at the end of the current turn.
    void autorelease();
    int referenceCount() const { return _count.load(std::memory_order_acquire); }

    // Releases what was autoreleased. The frame loop calls it as the last step of every turn.
    static void drain();

    // Declares the calling thread to be the one on which objects die. Before that, every thread destroys directly.
    static void setEngineThread();
    // True on the engine thread, and everywhere as long as there is none.
    static bool isEngineThread();

private:
    friend struct detail::WeakLink;
    template <class T>
    friend class WeakPtr;
    void destroy();

    std::atomic<int> _count{1};
    detail::WeakLink* _weakLink = nullptr;
};

using Ref = RefCounted;

// Holds one reference to a counted object.
template <class T>
class RefPtr {
public:
    RefPtr() = default;
    RefPtr(std::nullptr_t) {}
    RefPtr(T* object) : _object(object) { hold(_object); }
    RefPtr(const RefPtr& other) : RefPtr(other._object) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    RefPtr(const RefPtr<U>& other) : RefPtr(other.get()) {}
    RefPtr(RefPtr&& other) noexcept : _object(std::exchange(other._object, nullptr)) {}
    ~RefPtr() { letGo(_object); }

    // Takes over the count of a fresh `new`.
    static RefPtr adopt(T* object) {
        RefPtr result;
        result._object = object;
        return result;
    }

    RefPtr& operator=(T* object) {
        hold(object);
        letGo(std::exchange(_object, object));
        return *this;
    }
    RefPtr& operator=(const RefPtr& other) { return *this = other._object; }
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    RefPtr& operator=(const RefPtr<U>& other) {
        return *this = other.get();
    }
    RefPtr& operator=(RefPtr&& other) noexcept {
        if (this != &other) letGo(std::exchange(_object, std::exchange(other._object, nullptr)));
        return *this;
    }

    T* get() const { return _object; }
    operator T*() const { return _object; }
    T* operator->() const { return _object; }
    T& operator*() const { return *_object; }

private:
    static void hold(T* object) {
        if (object) object->retain();
    }
    static void letGo(T* object) {
        if (object) object->release();
    }

    T* _object = nullptr;
};

namespace detail {
// What all weak pointers to one object share. Engine thread only.
struct WeakLink {
    RefCounted* target;
    int users;
    static WeakLink* join(RefCounted* object);
    static void leave(WeakLink* link);
};
}  // namespace detail

// Refers to a counted object without keeping it alive, and reads null from the moment in which its end begins. For
// callbacks that may outlive what they were made for. Engine thread only.
template <class T>
class WeakPtr {
public:
    WeakPtr() = default;
    WeakPtr(std::nullptr_t) {}
    WeakPtr(T* object) : _object(object), _link(detail::WeakLink::join(object)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    WeakPtr(const RefPtr<U>& object) : WeakPtr(object.get()) {}
    WeakPtr(const WeakPtr& other) : WeakPtr(other.get()) {}
    WeakPtr(WeakPtr&& other) noexcept
        : _object(std::exchange(other._object, nullptr)), _link(std::exchange(other._link, nullptr)) {}
    ~WeakPtr() { detail::WeakLink::leave(_link); }

    WeakPtr& operator=(WeakPtr other) noexcept {
        std::swap(_object, other._object);
        std::swap(_link, other._link);
        return *this;
    }

    T* get() const { return _link && _link->target ? _object : nullptr; }
    operator T*() const { return get(); }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }

private:
    T* _object = nullptr;
    detail::WeakLink* _link = nullptr;
};

// Makes an object in the usual two steps: allocate, then `init(arguments...)`. Autoreleased; null when either fails.
template <class T, class... Arguments>
T* make(Arguments&&... arguments) {
    T* object = new (std::nothrow) T;
    if (!object) return nullptr;
    if (!object->init(std::forward<Arguments>(arguments)...)) {
        object->release();
        return nullptr;
    }
    object->autorelease();
    return object;
}

// Calls a copy of the function, so that the call may replace or destroy the original. An empty one is skipped and
// gives a default value.
template <class Result, class... Parameters, class... Arguments>
Result call(const std::function<Result(Parameters...)>& function, Arguments&&... arguments) {
    if (!function) return Result();
    const auto copy = function;
    return copy(std::forward<Arguments>(arguments)...);
}

// A callback that may outlive its owner, such as that of a request or a question: it does nothing once the owner has
// died, and keeps the owner alive during the call. What must happen in any case (booking an answer) stays outside.
//
//     request->request(ids, whileAlive(this, [this] { showList(); }));
template <class Function>
auto whileAlive(RefCounted* owner, Function function) {
    return [weak = WeakPtr<RefCounted>(owner), function = std::move(function)](
               auto&&... arguments) -> std::enable_if_t<std::is_invocable_v<const Function&, decltype(arguments)...>> {
        if (const RefPtr<RefCounted> kept = weak.get()) function(std::forward<decltype(arguments)>(arguments)...);
    };
}

}  // namespace engine
