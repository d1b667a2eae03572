#include "app/parts/PartList.h"
#include "app/parts/guild/GuildEmblem.h"

namespace talvek::parts {

void addGuildParts() {
    addPart<GuildEmblem>();
    addPlanned("GuildUserBase");
}

}  // namespace talvek::parts
