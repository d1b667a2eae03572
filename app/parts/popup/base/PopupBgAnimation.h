#pragma once

#include <string>

#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// The moving picture behind popups and lists. It covers the window and shows inside its parent only. A picture that does
// not reach half across the window repeats, a larger one grows.
class PopupBgAnimation : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "PopupBgAnimation";
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/popup/base/PopupBgAnimation.ccbi";

    static PopupBgAnimation* create();
    void changeTexture(const std::string& image);
    // Before it enters the scene.
    void setClippedToParent(bool isClipped) { _isClippedToParent = isClipped; }

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void onEnter() override;

private:
    void fitSprite();
    bool _isClippedToParent = true;
};

}  // namespace talvek::parts
