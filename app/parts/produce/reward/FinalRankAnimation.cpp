/*
 * Plays the reveal of a final rank and the bar towards the next one. The reveal is started in
 * three calls, each of which reports its end through a callback, so the caller chains them. The
 * letter added by the drum roll is kept for the exit.
 */
#include "app/parts/produce/reward/FinalRankAnimation.h"

#include <algorithm>

#include "app/gui/GuiUtil.h"
#include "app/parameter/master/Data.h"
#include "app/parts/produce/Presenting.h"
#include "engine/base/Text.h"

namespace talvek::parts {

using parameter::master::Rank;

FinalRankAnimation* FinalRankAnimation::createFromCCB() {
    return dynamic_cast<FinalRankAnimation*>(createFromFile("ccbi/parts/produce/animation/FinalRankAnimation.ccbi"));
}

std::string FinalRankAnimation::getRankAnimationCcbiFileName(Rank rank) {
    return format("ccbi/parts/produce/animation/rankAnimation/FinalRank%s.ccbi", gui::util::getRankStringByRank(rank));
}

void FinalRankAnimation::startRankAnimation(Callback done) {
    addLayout(getVariable("_nodeAnimParent"), "ccbi/parts/produce/animation/rankAnimation/ProduceCompleteAnim.ccbi")
        ->runAnimation("in");
    playSound("se_3022");
    playTimeline(this, "in", std::move(done));
}

// The timeline belongs to this node, while the letter comes from the rank's own file and plays its
// entrance alongside.
void FinalRankAnimation::startDrumRollAnimation(const std::string& timeline, Rank rank, Callback done) {
    _letter = addLayout(getVariable("_nodeRankParent"), getRankAnimationCcbiFileName(rank));
    _letter->runAnimation("in");
    playTimeline(this, timeline, std::move(done));
}

void FinalRankAnimation::startOutAnimation(Callback done) {
    // Without a drum roll before it there is no letter to animate.
    if (_letter) _letter->runAnimation("out");
    playTimeline(this, "out", std::move(done));
}

bool ProduceNextRankProgress::init() {
    return BuilderPart::init("ccbi/parts/produce/animation/rankAnimation/ProduceNextRankProgress.ccbi");
}

void ProduceNextRankProgress::setBackGround(int produceId) {
    layout()->setSpriteTexture("_bg", "2d/produce/header/produce_complete_rankRatio_bg_%02d.png", produceId);
}

void ProduceNextRankProgress::setCurrentRank(Rank rank) {
    // The highest rank has no next one, so SS shows SS on both sides.
    const Rank next = std::min(Rank(int(rank) + 1), Rank::SS);
    layout()->getVariableAs<BuilderNode*>("_currentRank")->setSpriteTexture("_rank", gui::util::getCommonRankIconPath(rank));
    layout()->getVariableAs<BuilderNode*>("_nextRank")->setSpriteTexture("_rank", gui::util::getCommonRankIconPath(next));
}

void ProduceNextRankProgress::setCurrentRankRatioType(int ratio) {
    constexpr int NEAREST = 5;
    // Keeps the number within the timelines ratio1 to ratio5: 0 becomes 1 and 9 becomes 5.
    _ratio = std::clamp(ratio, 1, NEAREST);
}

void ProduceNextRankProgress::startAnimation(std::function<void()> done) {
    // The bar fills only after the entrance has ended, and done is called after the filling.
    runAnimation("in", [this, done] { runAnimation(format("ratio%d", _ratio), done); });
}

}  // namespace talvek::parts
