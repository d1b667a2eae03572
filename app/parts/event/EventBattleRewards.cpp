/*
 * Shows what a battle earned, in one part for theme events and another for point events. The theme
 * part is filled by separate setters for images, bonus and points, none of which reads what
 * another has set. The point event part takes everything from a single record in setParam.
 */
#include "app/parts/event/EventBattleRewards.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/PointEvent.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

bool ThemeEventBattleReward::init() { return BuilderPart::init("ccbi/parts/eventBase/themeEvent/ThemeEventBattleReward.ccbi"); }

void ThemeEventBattleReward::setThemeEvent(const master::ThemeEvent* event) {
    layout()->setSpriteTexture("_item", event->itemImagePath);
    layout()->setSpriteTexture("_base", event->questResultImagePath);
}

void ThemeEventBattleReward::setBonusValue(float bonus) {
    showMembers(layout(), bonus > 0, {"_bonusNode"});
    // The value is a fraction, so 0.2 is printed as "20.0%UP!". At 0 or below the text is still
    // set, but the node is hidden.
    layout()->setLabelText("_bonusLabel", "%.1f%%UP!", double(bonus * 100));
}

void ThemeEventBattleReward::setPoint(int eventId, int gainedPoint, int totalPoint) {
    layout()->setLabelText("_getPointLabel", "×%d", gainedPoint);
    layout()->setLabelText("_totalPoint", "%d", totalPoint);

    // The total picks the next threshold entry, and the entry's group id picks the reward. If
    // either lookup finds nothing, the whole next-reward node is hidden and its labels are left
    // alone.
    const master::ThemeEventReward* const next = rules().findThemeEventNextReward(eventId, totalPoint);
    const master::Reward* const reward = next ? rules().findReward(next->rewardGroupId) : nullptr;
    showMembers(layout(), reward, {"_nextRewardNode"});
    if (!reward) return;

    layout()->getVariableAs<ThumbnailReward*>("_thumReward")->setParameter(reward);
    layout()->setLabelText("_nextRewardPoint", "%d", next->conditionPoint);
    SceneNode* const title = layout()->getVariable("_nextRewardItemTitle");
    // The width has to be read before the new text goes in, because the text may change the node's
    // size. A long name is then fitted to the earlier width.
    const float width = title->getContentSize().width;
    layout()->setLabelText("_nextRewardItemTitle", reward->getName(false));
    gui::util::adjustNodeWidth(title, width);
}

bool LoopEventResult::init() { return BuilderPart::init("ccbi/parts/eventBase/loopEvent/LoopEventResult.ccbi"); }

void LoopEventResult::setParam(std::shared_ptr<user::PointEvent> outcome) {
    if (!ASSERTED(outcome && outcome->type)) return;
    const master::PointEventPointType& type = *outcome->type;
    // An event that the tables don't know only leaves the banner as it was; the points and their
    // icon are still set below.
    if (const master::PointEvent* const event = rules().findPointEvent(type.eventId))
        layout()->setSpriteTexture("_eventBanner", event->resultImagePath);
    layout()->setLabelText("_pointLabel", "%sx%d", type.pointName.c_str(), outcome->point);
    layout()->setSpriteTexture("_pointThumbnail", type.imagePath);
}

}  // namespace talvek::parts
