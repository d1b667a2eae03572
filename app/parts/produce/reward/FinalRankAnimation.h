#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class Character;
}

namespace talvek::parameter::master {
enum class Rank : int32_t;
}

namespace talvek::parts {

// Reveals the rank of a finished run: a fanfare, a drum roll with the letter, and its leaving.
class FinalRankAnimation : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "FinalRankAnimation";
    using Callback = std::function<void()>;

    static FinalRankAnimation* createFromCCB();
    static std::string getRankAnimationCcbiFileName(parameter::master::Rank rank);

    // Each cuts off the one before.
    void startRankAnimation(Callback done);
    void startDrumRollAnimation(const std::string& timeline, parameter::master::Rank rank, Callback done);
    void startOutAnimation(Callback done);

private:
    BuilderNode* _letter = nullptr;
};

// A bar that shows how far the character came towards the next rank.
class ProduceNextRankProgress : public BuilderPart {
public:
    bool init() override;
    void setBackGround(int produceId);
    void setCurrentRank(parameter::master::Rank rank);
    // From 1 to 5.
    void setCurrentRankRatioType(int ratio);
    void startAnimation(std::function<void()> done);

private:
    int _ratio = 1;
};

}  // namespace talvek::parts
