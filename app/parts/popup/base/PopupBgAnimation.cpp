#include "app/parts/popup/base/PopupBgAnimation.h"

#include <algorithm>

#include "engine/draw/ClipNode.h"
#include "engine/scene/Engine.h"

namespace talvek::parts {

PopupBgAnimation* PopupBgAnimation::create() {
    return dynamic_cast<PopupBgAnimation*>(BuilderNode::createFromFile(LAYOUT_FILE_PATH));
}

void PopupBgAnimation::changeTexture(const std::string& image) {
    setSpriteTexture("_sp", image);
    fitSprite();
}

void PopupBgAnimation::onNodeLoaded(SceneNode*, NodeLoader*) { fitSprite(); }

void PopupBgAnimation::fitSprite() {
    SceneNode* const sprite = getVariable("_sp");
    const Size size = sprite ? sprite->getContentSize() : Size();
    if (size.width <= 0 || size.height <= 0) return;
    const Size window = Engine::getInstance()->windowSize();
    sprite->setScale(std::max({window.width / size.width, window.height / size.height, 1.0f}));
}

void PopupBgAnimation::onEnter() {
    BuilderNode::onEnter();
    auto* const clip = getVariableAs<ClipNode*>("_clipNode");
    const SceneNode* const parent = getParent();
    if (!clip || !parent) return;
    const bool hasRoom = !parent->getContentSize().isZero();
    clip->setClipping(hasRoom && _isClippedToParent);
    if (!hasRoom) return;
    setPosition(Vec2(parent->getContentSize()) / 2);
    setAnchor(parent->getAnchor());
    if (_isClippedToParent) clip->setClippingRegion(parent->worldBox().transformed(clip->worldToNode()));
}

}  // namespace talvek::parts
