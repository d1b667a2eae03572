#include "app/parts/PartList.h"

namespace talvek::parts {

void addProduceRewardParts() {
    addPlanned("CharaAttensionBase");
    addPlanned("FinalRankAnimation");
    addPlanned("ProduceRewardCondition");
    addPlanned("ProduceRewardPtCell");
    addPlanned("ProduceStatusUpGraphButton");
}

}  // namespace talvek::parts
