/*
 * Shows the reward for reaching a rank for the first time in a popup with one button. After init,
 * three independent setters fill in the place, the reward and the rank, each from its own id. A
 * reward is drawn either as an item or by a general reward icon.
 */
#include "app/parts/produce/reward/PopupProduceFirstRankReward.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::master::GiftType;
using parameter::master::Reward;

namespace {

// Tries the item first, then the character and the rune with the gift's id. A gift of another type
// fails the assertion and gets an empty name.
std::string nameOf(const Reward* reward) {
    if (const auto* const item = reward->getItem()) return item->name;
    const auto* const character = reward->giftType == GiftType::CHARACTER ? rules().findCharacterById(reward->giftId) : nullptr;
    if (character) return character->name;
    const auto* const rune = reward->giftType == GiftType::RUNE ? rules().findRuneById(reward->giftId) : nullptr;
    return ASSERTED(rune) ? rune->name : "";
}

}  // namespace

bool PopupProduceFirstRankReward::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::One, "ccbi/parts/popup/PopupProducePlaceAchieveReward.ccbi")) return false;
    // Only for the bar: the title on it is a picture of the content.
    setTitle(make<SceneNode>());
    setButton(ButtonType::Center, ButtonSprite::Confirm);
    return true;
}

void PopupProduceFirstRankReward::setProduceId(int produceId) {
    content()->setSpriteTexture("_produceTitle", "2d/produce/achievePopup/place_acheive_name_%02d.png", produceId);
    content()->setSpriteTexture("_title", "2d/produce/achievePopup/place_achieve_header_%02d.png", produceId);
}

void PopupProduceFirstRankReward::setRewardGroupId(int64_t rewardGroupId) {
    const Reward* const reward = rules().findReward(rewardGroupId);
    if (!ASSERTED(reward)) return;
    const auto* const item = reward->getItem();
    // A reward of three reads as its name followed by x3.
    content()->setLabelText("_itemName", "%s x%d", nameOf(reward).c_str(), reward->count);
    content()->setLabelText("_description", item ? item->comment : "");
    // Exactly one of the two pictures shows, depending on whether the reward is an item.
    showMembers(content(), item, {"_thumbnailItem"});
    showMembers(content(), !item, {"_rewardIcon"});
    if (item) {
        auto* const thumbnail = content()->getVariableAs<ThumbnailItem*>("_thumbnailItem");
        if (!thumbnail) return;
        thumbnail->setThumbnailItem(item, 0);
        thumbnail->setStarVisible(false);
        // The caption already gives the count, so the thumbnail goes without it.
        showMembers(thumbnail, false, {"_num", "_mask"});
    } else if (auto* const thumbnail = content()->getVariableAs<ThumbnailReward*>("_rewardIcon")) {
        thumbnail->setParameter(reward);
        thumbnail->hideCountLabel();
    }
}

void PopupProduceFirstRankReward::setRank(int rank) {
    // The number is looked up in the table of total ranks, and the picture follows from the row
    // found. An unknown rank leaves the picture unchanged.
    const auto* const row = rules().findProduceTotalRank(rank);
    if (ASSERTED(row)) content()->setSpriteTexture("_rank", gui::util::getCommonRankIconMPath(row->rankInitialId));
}

}  // namespace talvek::parts
