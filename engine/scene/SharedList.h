#pragma once

#include <memory>
#include <vector>

#include "engine/base/RefCounted.h"

namespace engine {

// The items of a `SharedList` as they were when asked for: safe to loop over while items come and go.
template <class T>
class Snapshot {
public:
    using Items = std::vector<RefPtr<T>>;
    explicit Snapshot(std::shared_ptr<const Items> items) : _items(std::move(items)) {}
    typename Items::const_iterator begin() const { return _items->begin(); }
    typename Items::const_iterator end() const { return _items->end(); }
    size_t size() const { return _items->size(); }
    bool empty() const { return _items->empty(); }
    T* operator[](size_t index) const { return (*_items)[index]; }

private:
    std::shared_ptr<const Items> _items;
};

// Counted objects in a list that may change while somebody walks it: a snapshot holds the array, and a change copies it
// first if any snapshot does.
template <class T>
class SharedList {
public:
    using Items = std::vector<RefPtr<T>>;
    SharedList() : _items(none()) {}
    const Items& now() const { return *_items; }
    Snapshot<T> snapshot() const { return Snapshot<T>(_items); }
    // To be used at once. Hold what is taken out: its end could change the list in the middle of the change.
    Items& change() {
        if (_items.use_count() > 1) _items = std::make_shared<Items>(*_items);
        return *_items;
    }

private:
    // Shared by all empty lists, so that a node without children costs no array.
    static const std::shared_ptr<Items>& none() {
        static const auto* const items = new std::shared_ptr<Items>(std::make_shared<Items>());
        return *items;
    }

    std::shared_ptr<Items> _items;
};

}  // namespace engine
