#include "app/parts/PartList.h"

namespace talvek::parts {

void addHomeParts() {
    addPlanned("HomeBanner");
    addPlanned("HomeFooterBase");
    addPlanned("HomeMission");
    addPlanned("HomeProduceBeginnerReward");
    addPlanned("HomeProduceBtn");
    addPlanned("HomeProduceMaxRank");
    addPlanned("HomePvpBtn");
    addPlanned("HomeQuestBtn");
}

}  // namespace talvek::parts
