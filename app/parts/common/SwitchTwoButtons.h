#pragma once

#include <functional>

#include "app/parts/button/ButtonSwitch.h"

namespace talvek::parts {

// Two switches of which one is selected. A tap only tells; the owner selects.
class SwitchTwoButtons : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "SwitchTwoButtons";
    std::function<void(bool isLeft)> _callback;

    void changeSwitch(bool left);
    void setButtonTextSprite(const char* path, bool left);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    ButtonSwitch* button(bool left) const;
};

}  // namespace talvek::parts
