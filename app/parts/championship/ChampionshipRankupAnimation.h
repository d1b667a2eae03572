#pragma once

#include <cstdint>
#include <functional>

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class PvpEventRank;
}

namespace talvek::parts {

// The old emblem gives way to the new one. It covers the screen, takes all touches, and leaves by itself.
class ChampionshipRankupAnimation : public BuilderPart {
public:
    using Rank = parameter::master::PvpEventRank;

    static ChampionshipRankupAnimation* create() { return make<ChampionshipRankupAnimation>(); }
    bool init() override;

    // A rank that is null has no emblem.
    void setPvpRank(const Rank* before, const Rank* after);
    std::function<void()> onFinished;

    void onEnter() override;
};

// Shows what a rank has sent to the gift box. For a group without rewards `then` is called at once.
void showRankUpReward(int64_t rewardGroupId, const std::function<void()>& then);

}  // namespace talvek::parts
