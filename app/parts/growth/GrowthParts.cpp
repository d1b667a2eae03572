#include "app/parts/PartList.h"

namespace talvek::parts {

void addGrowthParts() {
    addPlanned("CellAwakeningItem");
}

}  // namespace talvek::parts
