#include "app/parts/button/ButtonSwitch.h"

namespace talvek::parts {

void ButtonSwitch::onNodeLoaded(SceneNode* node, NodeLoader* loader) {
    CommonButton::onNodeLoaded(node, loader);
    if (getButton())
        _eventListener.set(getButton(), [this](Control* control, Control::EventType event) { call(_callback, control, event); });
}

void ButtonSwitch::setButtonIsSelected(bool selected) {
    setEnableBtn(!selected);
    runAnimation(selected ? "loop" : "off");
}

}  // namespace talvek::parts
