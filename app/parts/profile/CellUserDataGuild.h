#pragma once

#include "app/parameter/GuildBasicInfo.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// The guild of a player, in their profile.
class CellUserDataGuild : public BuilderPart {
public:
    static CellUserDataGuild* create() { return make<CellUserDataGuild>(); }
    bool init() override;
    // Null for somebody without a guild. The info has to stay as long as the row shows it.
    void setGuildBasicInfo(parameter::GuildBasicInfo* info);
    void setVisitButtonVisible(bool visible);
};

}  // namespace talvek::parts
