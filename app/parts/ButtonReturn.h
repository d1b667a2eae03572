#pragma once

#include <functional>
#include <string>

#include "app/parts/BackKeyButton.h"

namespace talvek::parts {

// The back button of screens and popups.
class ButtonReturn : public BackKeyButton {
public:
    static constexpr auto KEY_CLASS_NAME = "ButtonReturn";

    static ButtonReturn* create();
    void setTextSprite(const std::string& image);
    // Without one it leads to the scene before.
    std::function<void()> returnCallback;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};

}  // namespace talvek::parts
