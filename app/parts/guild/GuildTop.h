#pragma once

#include <cstdint>

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// Planned: a guild's page.
class GuildTop : public BuilderPart {
public:
    void setReturnButtonVisible(bool) {}
    void setGuildId(int64_t /*guildId*/, bool /*isOwnGuild*/) {}
    void updateView() {}
};

}  // namespace talvek::parts
