/*
 * Registers the guild's emblem and user base as parts, by their types.
 */
#include "app/parts/PartList.h"
#include "app/parts/guild/GuildEmblem.h"
#include "app/parts/guild/GuildUserBase.h"

namespace talvek::parts {

void addGuildParts() {
    addPart<GuildEmblem>();
    addPart<GuildUserBase>();
}

}  // namespace talvek::parts
