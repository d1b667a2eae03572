/*
 * Hands a group of character widgets to `addPart` one type at a time, so that a single call covers
 * them. A further type needs its header and a line here.
 */
#include "app/parts/PartList.h"
#include "app/parts/character/BattleCharacterListHeader.h"
#include "app/parts/character/BattleCharacterStatus.h"
#include "app/parts/character/BattleCharacterParameterGraph.h"
#include "app/parts/character/ProduceCharacterBonusLabelSet.h"
#include "app/parts/character/ProduceCharacterPageView.h"

namespace talvek::parts {

void addCharacterParts() {
    addPart<BattleCharacterListHeader>();
    addPart<BattleCharacterStatus>();
    addPart<BattleCharacterParameterGraph>();
    addPart<ProduceCharacterBonusLabelSet>();
    addPart<ProduceCharacterPageView>();
}

}  // namespace talvek::parts
