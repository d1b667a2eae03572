#pragma once

#include <array>

namespace talvek::parts {

// Which items pay for steps of awakening: the character's own jewels first, then fragments, his own before the general
// ones, and the general jewels last.
class AwakeningCost {
public:
    // In the order of the popup's slots.
    enum Kind { GENERAL_JEWEL, GENERAL_FRAGMENTS, OWN_JEWEL, OWN_FRAGMENTS, KIND_COUNT };
    using Counts = std::array<int, KIND_COUNT>;

    // What can't be paid is counted as general jewels.
    AwakeningCost(const Counts& held, int steps, int fragmentsPerStep);
    int used(Kind kind) const { return _used[kind]; }
    bool isAffordable() const { return _used[GENERAL_JEWEL] <= _held[GENERAL_JEWEL]; }

private:
    void culculateAddPattern(int fragments);
    int left(Kind kind) const { return _held[kind] - _used[kind]; }

    Counts _held;
    Counts _used{};
};

}  // namespace talvek::parts
