/*
 * Registers BattleAffinityIcon as a part when addBattleParts is called.
 */
#include "app/parts/PartList.h"
#include "app/parts/battle/BattleAffinityIcon.h"

namespace talvek::parts {

void addBattleParts() { addPart<BattleAffinityIcon>(); }

}  // namespace talvek::parts
