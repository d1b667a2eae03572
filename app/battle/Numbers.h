#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

// Scripts can ask for any amount, so whole numbers stop at their limits where they would overflow.
namespace talvek::battle {

// Towards zero; 0 for what is not a number.
inline int truncated(double value) {
    return std::isnan(value) ? 0 : static_cast<int>(std::clamp<double>(value, -INT32_MAX, INT32_MAX));
}

inline int sum(int a, int b) { return truncated(static_cast<double>(a) + b); }

// In single precision, and truncated.
inline int raisedBy(int amount, float rate) { return truncated(static_cast<float>(amount) + static_cast<float>(amount) * rate); }

}  // namespace talvek::battle
