/*
 * Registers the mission parts that layouts can contain; a new one needs its own addPart() line
 * here.
 */
#include "app/parts/PartList.h"
#include "app/parts/mission/BasicMissionTabButton.h"
#include "app/parts/mission/CellLoginBonus.h"
#include "app/parts/mission/StoryMissionInfo.h"

namespace talvek::parts {

void addMissionParts() {
    addPart<BasicMissionTabButton>();
    addPart<CellLoginBonus>();
    addPart<StoryMissionNormalInfo>();
    addPart<StoryMissionRuneInfo>();
}

}  // namespace talvek::parts
