/*
 * Fits a background sprite to the window and its clip to the parent. fitSprite runs when the
 * layout is loaded and again after changeTexture, as the fit depends on the texture's size.
 * Position and clipping wait for onEnter, when there is a parent to measure.
 */
#include "app/parts/popup/base/PopupBgAnimation.h"

#include <algorithm>

#include "engine/draw/ClipNode.h"
#include "engine/draw/Sprite.h"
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
    auto* const sprite = getVariableAs<Sprite*>("_sp");
    Texture* const texture = sprite ? sprite->getTexture() : nullptr;
    if (!texture) return;
    const Size window = Engine::getInstance()->windowSize(), whole = texture->size();
    // A tile needs room for its way, too.
    const Size shown(whole.width < window.width / 2 ? window.width * 2 : whole.width,
                     whole.height < window.height / 2 ? window.height * 2 : whole.height);
    // In a window of 640 by 960, a texture of 100 by 1000 is shown as 1280 by 1000. The rectangle
    // then starts at (-590, 0), which keeps the texture's middle in the centre.
    if (shown != whole) {
        texture->setRepeat(true);
        sprite->setTextureRect({Vec2(whole - shown) / 2, shown});
    }
    // The larger ratio covers the window both ways, and 1 keeps a big picture from being shrunk.
    sprite->setScale(std::max({window.width / shown.width, window.height / shown.height, 1.0f}));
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
    // Worked out after position and anchor are set, because both change what worldToNode gives.
    if (_isClippedToParent) clip->setClippingRegion(parent->worldBox().transformed(clip->worldToNode()));
}

}  // namespace talvek::parts
