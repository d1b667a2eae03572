/*
 * Hands the home screen's custom node classes to `addPart` in a single call; another class of this
 * kind needs a line of its own here.
 */
#include "app/parts/PartList.h"
#include "app/parts/home/HomeBanner.h"
#include "app/parts/home/HomeBattleButtons.h"
#include "app/parts/home/HomeFooter.h"
#include "app/parts/home/HomeMission.h"
#include "app/parts/home/HomeProduceParts.h"

namespace talvek::parts {

void addHomeParts() {
    addPart<HomeBanner>();
    addPart<HomeFooterBase>();
    addPart<HomeMission>();
    addPart<HomeProduceBeginnerReward>();
    addPart<HomeProduceBtn>();
    addPart<HomeProduceMaxRank>();
    addPart<HomePvpBtn>();
    addPart<HomeQuestBtn>();
}

}  // namespace talvek::parts
