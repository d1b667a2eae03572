#pragma once

#include <cstdint>

// What a character's id tells, even if the tables don't know it. `Character` says how it is built.
namespace talvek::parameter::master {

constexpr int32_t groupIdOf(int32_t characterId) { return characterId / 100; }
// The others are masters, judges, the crowd and monsters.
constexpr bool isFighterId(int32_t characterId) { return characterId / 100000 == 1; }

}  // namespace talvek::parameter::master
