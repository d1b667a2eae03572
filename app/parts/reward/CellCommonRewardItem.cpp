/*
 * Fills a reward row with its condition, its clear mark, and the name and picture of the reward.
 * The last two go through showReward, which works on whatever row it is given and not on this
 * cell's own layout.
 */
#include "app/parts/reward/CellCommonRewardItem.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {
constexpr float NAME_WIDTH = 140;
}

bool CellCommonRewardItem::init() {
    return BuilderPart::init("ccbi/parts/eventBase/themeEvent/ThemeEventRewardCellChallenge.ccbi");
}

void CellCommonRewardItem::setRewardParam(const std::string& condition, int64_t rewardGroupId, bool isCleared) {
    layout()->setLabelText("_conditionLabel", condition);
    showMembers(layout(), isCleared, {"_clearNode"});
    showReward(layout(), rewardGroupId);
}

void CellCommonRewardItem::showReward(BuilderNode* row, int64_t rewardGroupId) {
    const auto* const reward = rules().findReward(rewardGroupId);
    gui::util::setFittingText(row, "_nameLabel", reward ? reward->getName(false) : "", NAME_WIDTH);
    auto* const thumbnail = row->getVariableAs<ThumbnailReward*>("_partsThumbnailReward");
    // For an id without a reward, the name has been emptied and the thumbnail is hidden before the
    // return, so a reused row keeps nothing of its last reward.
    showMembers(row, reward, {"_partsThumbnailReward"});
    if (!thumbnail || !reward) return;
    thumbnail->setParameter(reward);
    thumbnail->hideCountLabel();
}

}  // namespace talvek::parts
