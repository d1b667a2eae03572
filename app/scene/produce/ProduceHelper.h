#pragma once

#include <functional>

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek::parts {
class BattleResultFixedReward;
class ProduceCompleteRewardAnimation;
}  // namespace talvek::parts

namespace talvek::scene {

// The ways into a run and out of it, as the player sees them. `parameter::ProduceBooking` keeps the accounts.
class ProduceHelper {
public:
    // To the choice of a party, or a popup that tells what stands in the way.
    static void pressedGotoProducePreparation(int produceId);

    // Books the answer, shows on the running scene what the run has brought and then the player's level-up, if any.
    static void showGivenUp(VariantValue&& response, const std::function<void()>& onEnd);
    // Gives the player's experience, which the caller adds.
    static int32_t processToGiveUpProduce(VariantValue&& response, parts::BattleResultFixedReward* reward);

    // False, and nothing has changed, for an answer that names no fighter.
    static bool processToCompleteProduce(VariantValue&& response, parts::ProduceCompleteRewardAnimation* animation);
};

}  // namespace talvek::scene
