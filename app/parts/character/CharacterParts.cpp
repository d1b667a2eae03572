#include "app/parts/PartList.h"
#include "app/parts/character/BattleCharacterParameterGraph.h"
#include "app/parts/character/ProduceCharacterBonusLabelSet.h"
#include "app/parts/character/ProduceCharacterPageView.h"

namespace talvek::parts {

void addCharacterParts() {
    addPart<BattleCharacterParameterGraph>();
    addPart<ProduceCharacterBonusLabelSet>();
    addPart<ProduceCharacterPageView>();
    addPlanned("BattleCharacterListHeader");
    addPlanned("BattleCharacterStatus");
}

}  // namespace talvek::parts
