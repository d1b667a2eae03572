/*
 * Adds the gacha name plate to the parts through addPart().
 */
#include "app/parts/PartList.h"
#include "app/parts/gacha/GachaCharacterInfo.h"

namespace talvek::parts {

void addGachaParts() { addPart<GachaCharacterInfo>(); }

}  // namespace talvek::parts
