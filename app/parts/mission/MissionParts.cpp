#include "app/parts/PartList.h"

namespace talvek::parts {

void addMissionParts() {
    addPlanned("BasicMissionTabButton");
    addPlanned("CellLoginBonus");
    addPlanned("StoryMissionNormalInfo");
    addPlanned("StoryMissionRuneInfo");
}

}  // namespace talvek::parts
