#include "app/parts/PartList.h"
#include "app/parts/produce/ProduceDeckOtherButton.h"

namespace talvek::parts {

void addProduceParts() {
    addPart<ProduceDeckOtherButton>();
    addPlanned("ChangePlaceName");
    addPlanned("GaugeAcquaintanceEvaluation");
    addPlanned("InjuryPercentage");
    addPlanned("ProduceExpContent");
    addPlanned("ProduceExpInfo");
    addPlanned("ProduceHeaderTurnIcon");
    addPlanned("ProduceHomeCharacterDetail");
    addPlanned("ProduceItemCell");
}

}  // namespace talvek::parts
