#include "app/parts/PartList.h"

namespace talvek::parts {

void addGachaParts() {
    addPlanned("GachaCharacterInfo");
}

}  // namespace talvek::parts
