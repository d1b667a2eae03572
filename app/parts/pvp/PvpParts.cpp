/*
 * Adds PvpUserCell to the part list when it is called.
 */
#include "app/parts/PartList.h"
#include "app/parts/pvp/PvpUserCell.h"

namespace talvek::parts {

void addPvpParts() { addPart<PvpUserCell>(); }

}  // namespace talvek::parts
