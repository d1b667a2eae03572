/*
 * Charges the steps one by one, each from what the earlier ones left.
 */
#include "app/parts/growth/AwakeningCost.h"

#include <algorithm>

namespace talvek::parts {

AwakeningCost::AwakeningCost(const Counts& held, int steps, int fragmentsPerStep) : _held(held) {
    for (int step = 0; step < steps; ++step) culculateAddPattern(fragmentsPerStep);
}

void AwakeningCost::culculateAddPattern(int fragments) {
    if (left(OWN_JEWEL) > 0) {
        ++_used[OWN_JEWEL];
    } else if (left(OWN_FRAGMENTS) + left(GENERAL_FRAGMENTS) >= fragments) {
        // With 3 own fragments left and 5 needed, own is 3 and the general ones give 2.
        const int own = std::min(left(OWN_FRAGMENTS), fragments);
        _used[OWN_FRAGMENTS] += own;
        _used[GENERAL_FRAGMENTS] += fragments - own;
    } else {
        // May exceed what is held, which makes isAffordable false.
        ++_used[GENERAL_JEWEL];
    }
}

}  // namespace talvek::parts
