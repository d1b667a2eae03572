/*
 * Wraps the control that the layout holds. Until `onNodeLoaded` has fetched it, `getButton` gives
 * null and `setEnableBtn` does nothing; an override must call this one.
 */
#include "app/parts/button/CommonButton.h"

#include "lib/Assert.h"

namespace talvek::parts {

void CommonButton::onNodeLoaded(SceneNode*, NodeLoader*) {
    _button = getVariableAs<ControlButton*>("_button");
    ASSERTED(_button);
}

void CommonButton::setTapCallback(std::function<void()> callback) { setHandler("_button", std::move(callback)); }

void CommonButton::setEnableBtn(bool enabled) {
    if (_button) _button->setEnabled(enabled);
}

void CommonButton::setTextImage(const char* path) { setSpriteTexture("_spriteText", std::string(path)); }

}  // namespace talvek::parts
