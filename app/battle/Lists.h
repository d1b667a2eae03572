#pragma once

#include <algorithm>
#include <iterator>
#include <vector>

#include "engine/base/Random.h"

// Choosing from lists. How many numbers each way draws is part of the rules.
namespace talvek::battle {

template <class T>
bool contains(const std::vector<T*>& list, const T* element) {
    return std::find(list.begin(), list.end(), element) != list.end();
}

template <class T, class Condition>
std::vector<T> filtered(const std::vector<T>& list, Condition condition) {
    std::vector<T> kept;
    std::copy_if(list.begin(), list.end(), std::back_inserter(kept), condition);
    return kept;
}

// Null of an empty list. The only element takes no draw.
template <class T>
T* pickRandom(const std::vector<T*>& list) {
    if (list.empty()) return nullptr;
    return list.size() == 1 ? list.front() : list[engine::randomInt() % list.size()];
}

template <class T>
void shuffle(std::vector<T>& list, std::mt19937& generator) {
    for (size_t i = 1; i < list.size(); ++i) std::swap(list[i], list[engine::randomInt(0, static_cast<int>(i), generator)]);
}

// From 0 to 99.
inline int rollPercent() { return engine::randomInt() % 100; }

}  // namespace talvek::battle
