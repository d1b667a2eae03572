/*
 * Registers the awakening item cell in the shared list of parts.
 */
#include "app/parts/PartList.h"
#include "app/parts/growth/AwakeningItems.h"

namespace talvek::parts {

void addGrowthParts() { addPart<CellAwakeningItem>(); }

}  // namespace talvek::parts
