/*
 * Adds the training parts to the part list in one function, with one addPart call for each type; a
 * further part needs its own call.
 */
#include "app/parts/PartList.h"
#include "app/parts/produce/training/ProduceHomeSubMenu.h"
#include "app/parts/produce/training/ProduceTrainingEffect.h"
#include "app/parts/produce/training/ProduceTrainingMenuContainer.h"

namespace talvek::parts {

void addTrainingParts() {
    addPart<ProduceHomeSubMenu>();
    addPart<ProduceTrainingEffect>();
    addPart<ProduceTrainingMainInfo>();
    addPart<ProduceTrainingMenuBtn>();
    addPart<ProduceTrainingMenuContainer>();
}

}  // namespace talvek::parts
