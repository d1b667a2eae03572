#pragma once

#include <functional>

#include "app/parts/BackKeyButton.h"

namespace talvek::parts {

// Skips a story or a lesson, unless the player changes his mind when asked.
class ButtonSkip : public BackKeyButton {
public:
    static constexpr auto KEY_CLASS_NAME = "ButtonSkip";

    static ButtonSkip* create();
    // The upper right corner.
    void setDefaultPosition();

    // Before the question, and with its answer.
    std::function<void(ButtonSkip* button)> pressedCallback;
    std::function<void(ButtonSkip* button, bool isSkipped)> resultCallback;
    // False skips at once.
    bool isConfirmed = true;
    // Of the question. Null is the running scene, 0 the popup's usual place.
    SceneNode* popupParent = nullptr;
    int popupZOrder = 0;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void press();
};

}  // namespace talvek::parts
