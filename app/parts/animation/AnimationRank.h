#pragma once

#include "app/parameter/master/ProduceRankTables.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// The rank of a battle character, shining.
class AnimationRank : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "AnimationRank";
    static AnimationRank* create();
    void run(parameter::master::Rank rank);
    // The grade of a `ProduceTotalRank`; hidden for an unknown one.
    void runTotalRank(int totalRankId);
};

}  // namespace talvek::parts
