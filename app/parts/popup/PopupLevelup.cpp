/*
 * Shows two levels side by side with the stamina and follow limits they bring. Call setup before
 * run, because setup fills the labels and picks the animation that run plays. Closing plays the
 * way out first, then calls finishedCallback.
 */
#include "app/parts/popup/PopupLevelup.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/widget/Control.h"
#include "lib/Assert.h"

namespace talvek::parts {

bool PopupLevelup::init() {
    if (!initWithCCBNode("ccbi/parts/popup/PopupLevelup.ccbi", false)) return false;
    hideBackGround(true);
    setHandler("_closeButton", [this] {
        runAnimation("out", [this] {
            // The callback may drop the last other reference to this popup, and close still needs
            // it afterwards.
            const RefPtr<PopupLevelup> kept(this);
            call(finishedCallback);
            close();
        });
    });
    return true;
}

void PopupLevelup::setup(int levelBefore, int levelAfter) {
    const auto* const before = rules().findUserLevelByLevel(levelBefore);
    const auto* const after = rules().findUserLevelByLevel(levelAfter);
    if (!ASSERTED(before) || !ASSERTED(after)) return;
    layout()->setLabelText("_levelBefore", "Lv.%d", levelBefore);
    layout()->setLabelText("_levelAfter", "%d", levelAfter);
    layout()->setLabelText("_staminaBefore", "%d", before->maxFirstEnergy);
    layout()->setLabelText("_staminaAfter", "%d", after->maxFirstEnergy);
    layout()->setLabelText("_followBefore", "%d", before->maxFollowCount);
    layout()->setLabelText("_followAfter", "%d", after->maxFollowCount);
    // Follow counts that stay the same keep the default animation, "stamina".
    if (before->maxFollowCount != after->maxFollowCount) _animation = "stamina_follow";
}

void PopupLevelup::run() { runAnimation(_animation); }

bool PopupLevelup::onBackKeyEventRecieved() {
    if (!isOnStage() || !isVisible()) return false;
    // The back key acts as a tap on the close button, so both take the same way out.
    if (auto* const button = layout()->getVariableAs<Control*>("_closeButton")) button->sendEvent(Control::TouchUpInside);
    return true;
}

}  // namespace talvek::parts
