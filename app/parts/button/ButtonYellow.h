#pragma once

#include "app/parts/button/CommonButton.h"

namespace talvek::parts {

// The button for what a screen is there for.
class ButtonYellow : public CommonButton {
public:
    static constexpr auto KEY_CLASS_NAME = "ButtonYellow";
    // In place of the picture and of the node before.
    void setTextNode(SceneNode* node);
};

}  // namespace talvek::parts
