#pragma once

#include <functional>
#include <string>

#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Two tabs of a popup, or a single one in the middle. The left one is selected at first.
class CommonPopupTab : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "CommonPopupTab";
    // A tap has selected the other tab.
    std::function<void(bool isLeft)> _tabChangedCallback;

    void switchTab(bool left);
    // The captions of a tab; they show from the next `switchTab` on.
    void setSprite(bool left, const std::string& selectedImage, const std::string& unselectedImage);
    void setEnabled(bool left, bool enabled);
    void setButtonCount(int count);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    struct Tab {
        const char *button, *caption;
        std::string selectedImage, unselectedImage;
    };
    void show(const Tab& tab, bool selected);

    Tab _left{"leftBtn", "leftSp", "", ""}, _right{"rightBtn", "rightSp", "", ""};
};

}  // namespace talvek::parts
