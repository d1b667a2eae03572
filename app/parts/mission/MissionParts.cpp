#include "app/parts/PartList.h"
#include "app/parts/mission/CellLoginBonus.h"

namespace talvek::parts {

void addMissionParts() {
    addPlanned("BasicMissionTabButton");
    addPart<CellLoginBonus>();
    addPlanned("StoryMissionNormalInfo");
    addPlanned("StoryMissionRuneInfo");
}

}  // namespace talvek::parts
