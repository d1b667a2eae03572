#include "app/parts/PartList.h"
#include "app/parts/profile/LeaderButtons.h"

namespace talvek::parts {

void addProfileParts() {
    addPart<ButtonBattleLeader>();
    addPart<ButtonProduceLeader>();
}

}  // namespace talvek::parts
