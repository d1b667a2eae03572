#include "app/parts/thumbnail/ThumbnailBase.h"

#include "engine/action/Actions.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Reach.h"
#include "lib/Audio.h"
#include "lib/cc/EventListenerGesture.h"

namespace talvek::parts {

namespace {
constexpr auto PRESS_SOUND = "se_1002";
constexpr float LONG_TAP_SECONDS = 1;
constexpr int PRESS_ACTION_TAG = 120384;
constexpr float PRESS_SECONDS = 0.05f, PRESSED_SCALE = 0.95f;

bool isInside(const SceneNode& node, const Vec2& location) {
    const SceneNode* const parent = node.getParent();
    return node.boundingBox().contains(parent ? parent->toLocal(location) : location);
}
}  // namespace

ThumbnailBase::ThumbnailBase() = default;
ThumbnailBase::~ThumbnailBase() = default;

void ThumbnailBase::onEnter() {
    BuilderNode::onEnter();
    if (_gestureListener) return;
    _gestureListener = EventListenerGesture::create();
    _gestureListener->setLongTapThreshouldSeconds(LONG_TAP_SECONDS);
    // What is told of a release may remove the thumbnail before its tap is reported.
    _gestureListener->onBegan = whileAlive(this, [this](Touch* touch) { press(touch->location()); });
    _gestureListener->onEnded = whileAlive(this, [this](Touch*, Event*) { letGo(); });
    _gestureListener->onTap = whileAlive(this, [this](Touch* touch) { report(ThumbnailBaseDelegate::TAP, touch->location()); });
    _gestureListener->onLongTap =
        whileAlive(this, [this](const Vec2& location) { report(ThumbnailBaseDelegate::LONG_TAP, location); });
    Engine::getInstance()->dispatcher()->add(_gestureListener, this);
}

void ThumbnailBase::onExit() {
    BuilderNode::onExit();
    if (_gestureListener) Engine::getInstance()->dispatcher()->remove(_gestureListener);
    _gestureListener = nullptr;
}

bool ThumbnailBase::canTouch(const Vec2& location) const {
    return _isTouchEnabled && touchReaches(this, location) && containsTouchLocation(location);
}

bool ThumbnailBase::containsTouchLocation(const Vec2& location) const {
    return (!_touchClipNode || isInside(*_touchClipNode, location)) && isInside(*this, location);
}

void ThumbnailBase::press(const Vec2& location) {
    if (!canTouch(location)) return;
    Audio::getInstance()->playSE(PRESS_SOUND);
    _isPressed = true;
    tell(ThumbnailBaseDelegate::PRESS, location);
}

void ThumbnailBase::letGo() {
    if (!_isTouchEnabled || !_isPressed) return;
    _isPressed = false;
    tell(ThumbnailBaseDelegate::RELEASE, Vec2());
}

void ThumbnailBase::report(TapCase tapCase, const Vec2& location) {
    if (canTouch(location)) tell(tapCase, location);
}

void ThumbnailBase::tell(TapCase tapCase, const Vec2& location) {
    const RefPtr<ThumbnailBase> kept(this);
    if (_delegate) _delegate->thumbnailTapEvent(this, location, tapCase);
}

void ThumbnailBase::animatePress(SceneNode* node, float scale, TapCase tapCase) {
    node->stopAction(PRESS_ACTION_TAG);
    if (tapCase != ThumbnailBaseDelegate::PRESS) return node->setScale(scale);
    Action* const shrink = ScaleTo::create(PRESS_SECONDS, PRESSED_SCALE * scale);
    shrink->setTag(PRESS_ACTION_TAG);
    node->runAction(shrink);
}

}  // namespace talvek::parts
