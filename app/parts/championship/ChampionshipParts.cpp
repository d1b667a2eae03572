#include "app/parts/PartList.h"

namespace talvek::parts {

void addChampionshipParts() {
    addPlanned("ChampionshipPreparationDeck");
}

}  // namespace talvek::parts
