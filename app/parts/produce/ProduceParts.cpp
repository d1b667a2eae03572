/*
 * Registers the node classes that the layouts of a run contain, one addPart for each.
 */
#include "app/parts/PartList.h"
#include "app/parts/produce/ProduceDeckOtherButton.h"
#include "app/parts/produce/gauge/GaugeAcquaintanceEvaluation.h"
#include "app/parts/produce/gauge/InjuryPercentage.h"
#include "app/parts/produce/gauge/ProduceCharacterEvaluation.h"
#include "app/parts/produce/gauge/ProduceExpInfo.h"
#include "app/parts/produce/header/ProduceHeaderTurnIcon.h"
#include "app/parts/produce/hub/GlobalMenu.h"
#include "app/parts/produce/hub/ProduceHomeCharacterDetail.h"
#include "app/parts/produce/hub/ProduceItemList.h"

namespace talvek::parts {

// Has to run before such a layout is loaded. GaugeAcquaintanceEvaluation and InjuryPercentage, for
// example, cast the loaded root to their own class and would return null if the loader had made a
// plain node.
void addProduceParts() {
    addPart<ProduceDeckOtherButton>();
    addPart<ChangePlaceName>();
    addPart<GaugeAcquaintanceEvaluation>();
    addPart<InjuryPercentage>();
    addPart<ProduceCharacterEvaluation>();
    addPart<ProduceExpContent>();
    addPart<ProduceExpInfo>();
    addPart<ProduceHeaderTurnIcon>();
    addPart<ProduceHomeCharacterDetail>();
    addPart<ProduceItemCell>();
}

}  // namespace talvek::parts
