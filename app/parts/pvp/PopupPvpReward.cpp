#include "app/parts/pvp/PopupPvpReward.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/pvp/PvpEmblem.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

bool PopupPvpReward::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::One, "ccbi/parts/popup/PopupPvpReward.ccbi")) return false;
    setTitle("주간 보상");
    setButton(ButtonType::Center, ButtonSprite::Confirm);
    return true;
}

void PopupPvpReward::setPvpReward(const parameter::user::PvpReward* reward) {
    constexpr float GAP = 3;
    SceneNode* const emblemPlace = content()->getVariable("_nodeEmblemParent");
    SceneNode* const itemPlace = content()->getVariable("_nodeItemParent");
    if (!ASSERTED(emblemPlace) || !ASSERTED(itemPlace)) return;

    const auto* const title = rules().findPvpTitle(reward->pvpTitleId);
    PvpEmblem* const emblem = title ? PvpEmblem::createFromFile(title->pvpTitleCcbiPathL.c_str()) : nullptr;
    if (ASSERTED(emblem)) {
        emblem->setRarity(title->starCount);
        emblemPlace->addChild(emblem);
    }

    std::vector<SceneNode*> thumbnails;
    float height = 0;
    for (const auto& entry : reward->rewards) {
        auto* const thumbnail = ThumbnailReward::create();
        if (!ASSERTED(thumbnail)) return;
        thumbnail->setParameter(&entry);
        thumbnail->setAnchor({0, 0});
        height = thumbnail->getContentSize().height;
        thumbnails.push_back(thumbnail);
    }
    SceneNode* const row = NodeUtil::createHorizontalLayer(thumbnails, height, GAP, NodeUtil::ALIGN_BOTTOM);
    row->setPosition(-row->getContentSize().width / 2, 0);
    itemPlace->addChild(row);
}

}  // namespace talvek::parts
