/*
 * Passes taps on its inner button to _callback, which is read at the tap and so may be set after
 * loading.
 */
#include "app/parts/common/SideButton.h"

#include "lib/Assert.h"

namespace talvek::parts {

void SideButton::onNodeLoaded(SceneNode*, NodeLoader*) {
    auto* const button = getVariableAs<ControlButton*>("_btn");
    if (!ASSERTED(button)) return;
    button->soundKind = ControlButton::TAB;
    button->setZoomOnTouchDown(false);
    setHandler("_btn", [this] { call(_callback, this, Control::TouchUpInside); });
    setEnabled(true);
}

// The mark and the button are opposites: the button of the open page is lit and takes no taps.
void SideButton::setEnabled(bool enabled) {
    if (SceneNode* const mark = getVariable("_on")) mark->setVisible(!enabled);
    if (auto* const button = getVariableAs<Control*>("_btn")) button->setEnabled(enabled);
}

void SideButton::setText(const std::string& imagePath) { setSpriteTexture("_text", imagePath); }

}  // namespace talvek::parts
