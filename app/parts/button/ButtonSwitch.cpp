/*
 * Turns a tap into a `TouchUpInside` event for `_callback`, which is read at tap time and so may
 * be set after loading.
 */
#include "app/parts/button/ButtonSwitch.h"

namespace talvek::parts {

void ButtonSwitch::onNodeLoaded(SceneNode* node, NodeLoader* loader) {
    CommonButton::onNodeLoaded(node, loader);
    setTapCallback([this] { call(_callback, getButton(), Control::TouchUpInside); });
}

void ButtonSwitch::setButtonIsSelected(bool selected) {
    setEnableBtn(!selected);
    runAnimation(selected ? "loop" : "off");
}

}  // namespace talvek::parts
