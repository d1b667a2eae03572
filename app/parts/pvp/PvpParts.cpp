#include "app/parts/PartList.h"

namespace talvek::parts {

void addPvpParts() {
    addPlanned("PvpUserCell");
}

}  // namespace talvek::parts
