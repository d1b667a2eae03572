/*
 * Fills the row of one step with its condition, its reserved mark and the first of its rewards;
 * further rewards aren't shown.
 */
#include "app/parts/shop/CellStepBonusReward.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/master/Data.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {
constexpr float NAME_WIDTH = 140;
}

void CellStepBonusReward::setParameter(const parameter::master::StepBonusReward* step, bool isReserved) {
    const auto rewards = step->getRewards();
    layout()->setLabelText("_conditionLabel", step->description);
    showMembers(layout(), isReserved, {"_reservedNode"});
    // A step without rewards hides name and thumbnail, and the return below keeps front() from
    // being called on an empty list.
    showMembers(layout(), !rewards.empty(), {"_nameLabel", "_partsThumbnailReward"});
    if (rewards.empty()) return;

    gui::util::setFittingText(layout(), "_nameLabel", rewards.front()->getName(false), NAME_WIDTH);
    auto* const thumbnail = layout()->getVariableAs<ThumbnailReward*>("_partsThumbnailReward");
    thumbnail->setParameter(rewards.front());
    thumbnail->hideCountLabel();
}

}  // namespace talvek::parts
