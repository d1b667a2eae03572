#pragma once

#include <functional>
#include <string>

#include "app/parts/ControlButton.h"
#include "engine/layout/NodeLoadedListener.h"
#include "engine/widget/Control.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Base of the buttons that layouts hold and code fills: a control "_button" with a picture "_spriteText" as its caption.
class CommonButton : public BuilderNode, public NodeLoadedListener {
public:
    // What a tap does, in place of what it did before.
    void setTapCallback(std::function<void()> callback);
    void setEnableBtn(bool enabled);
    void setTextImage(const char* path);
    ControlButton* getButton() const { return _button; }

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    ControlButton* _button = nullptr;
};

}  // namespace talvek::parts
