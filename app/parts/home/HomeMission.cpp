/*
 * Fills the mission panel from the one story mission that it is given, and passes the taps on its
 * three buttons to callbacks that the owner sets. The badge holders are attached when the layout
 * has loaded, so badges and mission are to be set after that.
 */
#include "app/parts/home/HomeMission.h"

#include "app/AppData.h"
#include "app/gui/GuiUtil.h"
#include "app/parameter/master/Data.h"
#include "app/parts/common/Badge.h"
#include "engine/draw/Sprite.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;

namespace {

// Items are drawn by the item helper, everything else from the reward's image path. A reward of
// type ITEM whose item can't be found takes the image path too.
void showReward(BuilderNode* layout, const master::Reward& reward) {
    auto* const sprite = layout->getVariableAs<Sprite*>("_spriteReward");
    const master::Item* const item = reward.giftType == master::GiftType::ITEM ? reward.getItem() : nullptr;
    if (item)
        gui::util::setupItemSprite(sprite, item);
    else
        sprite->setTexture(reward.getImagePath());

    SceneNode* const count = layout->getVariable("_labelRewardCount");
    layout->setLabelText("_labelRewardCount", "×%d", reward.count);
    // The label is reused, so a scale left from fitting an earlier, longer count is undone before
    // the new text is fitted to the picture's width. The picture must be set by then, as it gives
    // that width.
    count->setScale(1);
    gui::util::adjustNodeWidth(count, sprite->boundingBox().size.width);
}

}  // namespace

void HomeMission::onNodeLoaded(SceneNode*, NodeLoader*) {
    _missionBadge.attach(getVariable("_missionBadgeNode"));
    _eventBadge.attach(getVariable("_eventBadgeNode"));
    showMembers(this, false, {"_partsBadgeMission"});
    // The owner's callback runs before the badge is told of the press; the event button keeps the
    // same order.
    setHandler("_buttonMission", [this] {
        call(_missionButtonCallback);
        _missionBadge.tellPressed();
    });
    setHandler("_buttonEvent", [this] {
        call(_eventButtonCallback);
        _eventBadge.tellPressed();
    });
    setHandler("_buttonMove", [this] { call(_moveButtonCallback); });
}

void HomeMission::setStroyMissionParam(const master::StoryMission* mission) {
    // Null hides the whole panel and leaves its old texts in place, unseen.
    showMembers(this, mission, {"_nodeMissionInfo"});
    if (!mission) return;
    setLabelText("_labelMissionTitle", mission->missionTitle);
    const auto rewards = mission->getRewards();
    showMembers(this, !rewards.empty(), {"_spriteReward", "_labelRewardCount"});
    // Just the first reward is shown. The check is needed because `front` on an empty list is
    // undefined.
    if (!rewards.empty()) showReward(this, *rewards.front());
}

void HomeMission::setBadgeCount(int count) {
    // Also stored in the app's data, where the count outlives this node.
    appData()._missionBadgeCount = count;
    getVariableAs<Badge*>("_partsBadgeMission")->setString(count);
}

void HomeMission::setMissionBadgeNode(const std::string& path, BadgeHolder::Callback onPressed) {
    _missionBadge.show(path, std::move(onPressed));
}

void HomeMission::setEventBadgeNode(const std::string& path, BadgeHolder::Callback onPressed) {
    _eventBadge.show(path, std::move(onPressed));
}

}  // namespace talvek::parts
