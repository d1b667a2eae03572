/*
 * Adds BattleCharacterSelect to the parts that the part list knows.
 */
#include "app/parts/PartList.h"
#include "app/parts/battlePreparation/BattleCharacterSelect.h"

namespace talvek::parts {

void addBattlePreparationParts() { addPart<BattleCharacterSelect>(); }

}  // namespace talvek::parts
