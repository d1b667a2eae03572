#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "lib/Names.h"

namespace talvek::parameter {

// What a guild says of itself, as its leader edits it. What is empty or 0 stays as it was.
class GuildConfig {
public:
    std::string guildName;
    std::string introduction;
    // Only members read it.
    std::string memberComment;
    // The emblem.
    int32_t iconType = 0;
    int32_t iconId = 0;
    // The choice for each policy.
    std::map<int32_t, int32_t> policies;
};

}  // namespace talvek::parameter
