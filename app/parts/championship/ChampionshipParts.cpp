/*
 * Adds the championship's preparation deck class to the part list.
 */
#include "app/parts/PartList.h"
#include "app/parts/championship/ChampionshipPreparationDeck.h"

namespace talvek::parts {

void addChampionshipParts() { addPart<ChampionshipPreparationDeck>(); }

}  // namespace talvek::parts
