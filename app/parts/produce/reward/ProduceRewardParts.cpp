/*
 * Hands four node classes of the reward screens to addPart(), so that one call to
 * addProduceRewardParts() adds them together.
 */
#include "app/parts/PartList.h"
#include "app/parts/produce/reward/CharaAttension.h"
#include "app/parts/produce/reward/FinalRankAnimation.h"
#include "app/parts/produce/reward/ProduceMainCharacterReward.h"

namespace talvek::parts {

void addProduceRewardParts() {
    addPart<CharaAttensionBase>();
    addPart<FinalRankAnimation>();
    addPart<ProduceRewardCondition>();
    addPart<ProduceRewardPtCell>();
}

}  // namespace talvek::parts
