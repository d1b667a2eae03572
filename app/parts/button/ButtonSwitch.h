#pragma once

#include "app/parts/button/CommonButton.h"

namespace talvek::parts {

// A button of several of which one is selected. The selected one can't be pressed again.
class ButtonSwitch : public CommonButton {
public:
    static constexpr auto KEY_CLASS_NAME = "ButtonSwitch";
    std::function<void(Control* control, Control::EventType event)> _callback;
    // Plays "loop" or "off".
    void setButtonIsSelected(bool selected);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};

// The same for the lists of missions.
class ButtonMissionSwitch : public ButtonSwitch {
public:
    static constexpr auto KEY_CLASS_NAME = "ButtonMissionSwitch";
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/common/btn/PartsButtonMissionSwitch.ccbi";
};

}  // namespace talvek::parts
