#include "app/parts/popup/base/OnTop.h"

#include <algorithm>

#include "app/parts/chat/Chat.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/scene/LayeredScene.h"

namespace talvek::parts {

namespace {

// Whatever takes the back key, unless it is on its way out.
bool isOpen(const SceneNode& node) {
    if (!node.isVisible() || !dynamic_cast<const BackKeyRecievable*>(&node)) return false;
    // The folded chat is only a line.
    if (const auto* const chat = dynamic_cast<const Chat*>(&node)) return chat->getContentOffset() <= 0;
    // A frame that closes hides its content at once.
    const auto* const frame = dynamic_cast<const PopupFrame*>(&node);
    const SceneNode* const content = frame ? frame->layout()->getVariable("_clip") : nullptr;
    return !content || content->isVisible();
}

}  // namespace

int zOrderOnTop(const SceneNode& parent, int least) {
    // A scene keeps its children in a layer.
    const auto* const scene = dynamic_cast<const scene::LayeredScene*>(&parent);
    const SceneNode* const holder = scene ? scene->getUILayer() : nullptr;
    int z = least;
    for (const auto& child : (holder ? *holder : parent).getChildren())
        if (isOpen(*child)) z = std::max(z, child->getLocalZOrder());
    return z;
}

void addOnTop(SceneNode* parent, SceneNode* popup) {
    popup->setLocalZOrder(zOrderOnTop(*parent, popup->getLocalZOrder()));
    parent->addChild(popup);
}

}  // namespace talvek::parts
