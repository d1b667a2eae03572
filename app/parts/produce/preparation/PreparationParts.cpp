/*
 * Puts three parts on the part list, among them the graph button that the status tab fetches from
 * its layout.
 */
#include "app/parts/PartList.h"
#include "app/parts/produce/menu/ProduceMenuContainer.h"
#include "app/parts/produce/menu/ProduceStatusUpGraphButton.h"
#include "app/parts/produce/preparation/ProducePreparationDeck.h"

namespace talvek::parts {

void addPreparationParts() {
    addPart<ProduceMenuContainerButton>();
    addPart<ProducePreparationRecommendLevel>();
    addPart<ProduceStatusUpGraphButton>();
}

}  // namespace talvek::parts
