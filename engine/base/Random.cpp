/*
 * Turns raw 32-bit draws of one shared generator into evenly spread integers and fractions.
 */
#include "engine/base/Random.h"

#include <cstdint>
#include <limits>

namespace engine {

std::mt19937& randomGenerator() {
    static std::mt19937 generator{std::random_device()()};
    return generator;
}

int randomInt(int from, int to, std::mt19937& generator) {
    if (to <= from) return from;
    const uint32_t count = uint32_t(to) - uint32_t(from) + 1;
    // The full int range has 2^32 values, which wraps to 0; any draw fits then.
    if (count == 0) return int(uint32_t(from) + uint32_t(generator()));
    // Equal shares, with the uneven rest redrawn: for 6 values a share is 715827882.
    const uint32_t share = std::numeric_limits<uint32_t>::max() / count;
    uint32_t draw;
    do draw = uint32_t(generator());
    while (draw >= count * share);
    return int(uint32_t(from) + draw / share);
}

int randomInt() { return randomInt(0, std::numeric_limits<int>::max()); }

float randomFloat(std::mt19937& generator) { return float(uint32_t(generator()) >> 8) * 0x1p-24f; }

}  // namespace engine
