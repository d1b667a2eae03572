#include "app/parts/PartList.h"

namespace talvek::parts {

void addBattlePreparationParts() {
    addPlanned("BattleCharacterSelect");
}

}  // namespace talvek::parts
