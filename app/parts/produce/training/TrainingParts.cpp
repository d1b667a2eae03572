#include "app/parts/PartList.h"

namespace talvek::parts {

void addTrainingParts() {
    addPlanned("ProduceHomeSubMenu");
    addPlanned("ProduceTrainingEffect");
    addPlanned("ProduceTrainingMainInfo");
    addPlanned("ProduceTrainingMenuBtn");
    addPlanned("ProduceTrainingMenuContainer");
}

}  // namespace talvek::parts
