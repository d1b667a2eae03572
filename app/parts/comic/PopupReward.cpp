/*
 * Fills a small popup with one confirm button, the thumbnail of a single reward and its name. The
 * reward must not be null, as its name is read during init.
 */
#include "app/parts/comic/PopupReward.h"

#include "app/parts/thumbnail/ThumbnailReward.h"

namespace talvek::parts {

bool PopupReward::init(const parameter::master::Reward* reward) {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::One, "ccbi/parts/popup/PopupReward.ccbi")) return false;
    setTitle("완독 보상");
    setButton(ButtonType::Center, ButtonSprite::Confirm);
    auto* const thumbnail = content()->getVariableAs<ThumbnailReward*>("_thumbnail");
    if (ASSERTED(thumbnail)) thumbnail->setParameter(reward);
    content()->setLabelText("_rewardLabel", reward->getName(false));
    return true;
}

}  // namespace talvek::parts
