/*
 * Shows the points that the player has before and after starting a run. It only displays them and
 * spends nothing.
 */
#include "app/parts/produce/preparation/PopupConfirmProduceStart.h"

#include "lib/Localized.h"

namespace talvek::parts {

bool PopupConfirmProduceStart::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::Two, "ccbi/parts/popup/PopupConfirmProduceStart.ccbi")) return false;
    setTitle(localized(Localized::CONFIRM));
    setButton(ButtonType::Left, ButtonSprite::No);
    setButton(ButtonType::Right, ButtonSprite::Yes);
    return true;
}

// With 5 points it shows 5 and 4. It expects at least 1, since 0 would show -1.
void PopupConfirmProduceStart::setCurrentProducePoint(int points) {
    content()->setLabelText("_beforePoint", "%d", points);
    content()->setLabelText("_afterPoint", "%d", points - 1);
}

}  // namespace talvek::parts
