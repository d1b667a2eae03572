#pragma once

#include <functional>
#include <string>

#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A button to decide with, whose caption is a picture.
class ButtonDecide : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ButtonDecide";

    std::function<void()> decideCallback;
    void setEnabled(bool enabled);
    void setTextSprite(const std::string& image) { setSpriteTexture("_textSprite", image); }

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};

}  // namespace talvek::parts
