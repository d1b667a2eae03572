#pragma once

#include <random>

namespace engine {

// The process's one generator, seeded at random on first use. Callers draw raw 32-bit values from it, tests reseed it.
std::mt19937& randomGenerator();

// Both ends are included. The scheme is fixed (no library distribution), so that a seed gives the same game everywhere.
int randomInt(int from, int to, std::mt19937& generator = randomGenerator());
// From 0 to 2147483647.
int randomInt();
// From 0 up to, but never, 1.
float randomFloat(std::mt19937& generator = randomGenerator());

}  // namespace engine
