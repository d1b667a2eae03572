/*
 * Joins two buttons into one choice: a tap on either calls _callback with its side, and the
 * selection changes only through changeSwitch.
 */
#include "app/parts/common/SwitchTwoButtons.h"

#include "lib/Assert.h"

namespace talvek::parts {

ButtonSwitch* SwitchTwoButtons::button(bool left) const {
    return getVariableAs<ButtonSwitch*>(left ? "_partsButtonSwitchLeft" : "_partsButtonSwitchRight");
}

void SwitchTwoButtons::onNodeLoaded(SceneNode*, NodeLoader*) {
    for (const bool left : {true, false}) {
        if (ASSERTED(button(left)))
            button(left)->_callback = [this, left](Control*, Control::EventType) { call(_callback, left); };
    }
}

// Sets both sides, so selecting one deselects the other; a side that the layout lacks is passed
// over.
void SwitchTwoButtons::changeSwitch(bool left) {
    for (const bool side : {true, false}) {
        if (button(side)) button(side)->setButtonIsSelected(side == left);
    }
}

void SwitchTwoButtons::setButtonTextSprite(const char* path, bool left) {
    if (button(left)) button(left)->setTextImage(path);
}

}  // namespace talvek::parts
