#include "app/parts/PartList.h"

namespace talvek::parts {

void addProfileParts() {
    addPlanned("ButtonBattleLeader");
    addPlanned("ButtonProduceLeader");
}

}  // namespace talvek::parts
