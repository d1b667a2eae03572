#pragma once

#include <functional>
#include <string>

#include "app/parts/ControlButton.h"
#include "engine/layout/NodeLoadedListener.h"
#include "engine/widget/Control.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A button at the side of a screen that stays lit while its page shows.
class SideButton : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "SideButton";
    std::function<void(SideButton* button, Control::EventType event)> _callback;

    // Disabled means that its page shows.
    void setEnabled(bool enabled);
    void setText(const std::string& imagePath);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};

}  // namespace talvek::parts
