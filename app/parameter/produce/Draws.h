#pragma once

#include <vector>

#include "engine/base/Random.h"
#include "lib/Assert.h"
#include "lib/Names.h"

// The draws that the rules of a run share. All come from the engine's generator, so that a seed gives the same run.
namespace talvek::parameter {

// From 1 to 100.
inline int drawPercent() { return randomInt(1, 100); }

// Of a list that is not empty. Draws even when there is no choice.
inline size_t drawIndex(size_t count) { return size_t(randomInt()) % count; }

// The only element is taken without a draw.
template <class T>
T randomElement(const std::vector<T>& container) {
    if (!ASSERTED(!container.empty())) return T();
    return container[container.size() == 1 ? 0 : drawIndex(container.size())];
}

}  // namespace talvek::parameter
