#include "app/parts/PartList.h"

namespace talvek::parts {

void addBattleParts() {
    addPlanned("BattleAffinityIcon");
}

}  // namespace talvek::parts
