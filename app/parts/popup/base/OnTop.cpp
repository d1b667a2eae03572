#include "app/parts/popup/base/OnTop.h"

#include <algorithm>

#include "app/3d/LayeredScene.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"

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

// A scene keeps its children in a layer.
const SceneNode& holderOf(const SceneNode& parent) {
    const auto* const scene = dynamic_cast<const scene::LayeredScene*>(&parent);
    return scene && scene->getUILayer() ? *scene->getUILayer() : parent;
}

}  // namespace

int zOrderOnTop(const SceneNode& parent, int least) {
    int z = least;
    for (const auto& child : holderOf(parent).getChildren())
        if (isOpen(*child)) z = std::max(z, child->getLocalZOrder());
    return z;
}

bool isCovered(const SceneNode& parent) {
    const auto children = holderOf(parent).getChildren();
    return std::any_of(children.begin(), children.end(), [](const auto& child) { return isOpen(*child); });
}

void addOnTop(SceneNode* parent, SceneNode* popup) {
    popup->setLocalZOrder(zOrderOnTop(*parent, popup->getLocalZOrder()));
    Engine::getInstance()->dispatcher()->cancelTouches();
    parent->addChild(popup);
}

void openOnTop(PopupFrame* popup, SceneNode* parent) {
    if (!popup) return;
    popup->setLocalZOrder(layer::POPUP_TOP);
    popup->open(parent);
}

}  // namespace talvek::parts
