#include "app/parts/PartList.h"

namespace talvek::parts {

void addPreparationParts() {
    addPlanned("ProduceMenuContainerButton");
    addPlanned("ProducePreparationRecommendLevel");
}

}  // namespace talvek::parts
