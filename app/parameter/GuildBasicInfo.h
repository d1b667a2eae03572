#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek::parameter {

// What everybody sees of a guild. The names are those of the server's answer.
class GuildBasicInfo {
public:
    int64_t gi = 0;
    std::string gn;
    // Introduction for everybody, and a notice for members.
    std::string i;
    std::string mc;
    // The emblem's type and id.
    int32_t it = 0;
    int32_t ii = 0;
    // The guild master.
    std::string n;
    int64_t ui = 0;
    // Members, and how many there may be.
    int32_t gmco = 0;
    int32_t gmca = 0;

    void convertFromMap(const VariantMap& map);
    // From the answer's "guildBasicInfo".
    void convertFromResponse(const VariantValue& value);
};

}  // namespace talvek::parameter
