#pragma once

#include <algorithm>
#include <functional>
#include <iterator>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek {

// A map that is filled and read by name, with the maps and lists inside it: requests, saves, logs. What is already there
// stays when it is set again; what is missing leaves the reader's variable as it was.
class SerializeableValue : public VariantMap {
public:
    using Function = std::function<void(SerializeableValue&)>;

    SerializeableValue() = default;
    SerializeableValue(VariantValue&& map) : VariantMap(std::move(map.mutableMap())) {}

    void set(const char* key, VariantValue value) { emplace(key, std::move(value)); }
    void setMap(const char* key, const Function& fill);
    // A list of plain values.
    template <class Container>
    void setContainer(const char* key, const Container& values) {
        emplace(key, VariantVector(std::begin(values), std::end(values)));
    }
    // A list of maps: `fill(entry, element)` for each element.
    template <class Container, class Fill>
    void setMapContainer(const char* key, const Container& elements, Fill&& fill) {
        VariantVector list;
        for (const auto& element : elements) {
            SerializeableValue entry;
            fill(entry, element);
            list.emplace_back(std::move(entry));
        }
        emplace(key, std::move(list));
    }
    // One map more at the end of a list, which is made if need be.
    void addMapContainer(const char* key, const Function& fill);

    // Null for an absent key.
    const VariantValue& get(const char* key) const { return at(key); }
    template <class T>
    void get(const char* key, T& target) const {
        const auto found = find(key);
        if (found != end()) target = as<T>(found->second);
    }
    // What the function changes in a map stays changed.
    void getMap(const char* key, const Function& read);
    void getMapContainer(const char* key, const Function& read);
    // As many values as both have; the container keeps its size.
    template <class Container>
    void getContainer(const char* key, Container& target) const {
        const VariantVector& list = at(key).asVector();
        const size_t count = std::min<size_t>(list.size(), std::size(target));
        for (size_t i = 0; i < count; ++i) target[i] = as<std::decay_t<decltype(target[i])>>(list[i]);
    }

private:
    template <class T>
    static T as(const VariantValue& value) {
        if constexpr (std::is_same_v<T, std::string>)
            return value.asString();
        else if constexpr (std::is_same_v<T, bool>)
            return value.asBool();
        else if constexpr (std::is_floating_point_v<T>)
            return T(value.asDouble());
        else
            return static_cast<T>(value.asLong());
    }
};

}  // namespace talvek
