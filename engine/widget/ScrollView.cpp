/*
 * Moves a container behind a clipped window by finger, throw or timed scroll. A touch that travels
 * far enough becomes a drag; on release `letGo` brings the container back within its ends or lets
 * it run out, and `update` carries that motion on. Drags and motions write the position through
 * `place`, which marks the offset as set and tells subclasses through `containerMoved`. Before the
 * position is used, `settle` lets subclasses lay out and, while no offset is set, puts the content
 * at its start.
 */
#include "engine/widget/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Renderer.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Reach.h"
#include "engine/widget/ViewTouches.h"

namespace engine {

namespace {
constexpr float ANIMATED_SECONDS = 0.3f;
constexpr float BACK_SECONDS = 0.2f;
// A thrown container loses 5 % of its speed each 1/60 s: speed(t) = speed * e^(-SLOWING * t).
const float SLOWING = -60 * std::log(0.95f);
constexpr float SLOWEST = 15;

// The halves of EaseInOut meet at 0.5: a quarter of the time covers 0.125 of the way, three
// quarters cover 0.875.
float eased(ScrollView::Pace pace, float t) {
    switch (pace) {
        case ScrollView::Pace::EaseInOut: return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
        case ScrollView::Pace::EaseOut: return 1 - (1 - t) * (1 - t);
        default: return t;
    }
}
}  // namespace

ScrollView* ScrollView::create(const Size& view, SceneNode* container) { return make<ScrollView>(view, container); }

bool ScrollView::init() { return ScrollView::init(Size()); }

bool ScrollView::init(const Size& view, SceneNode* container) {
    if (!SceneNode::init()) return false;
    setContainer(container);
    setContentSize(view);
    setTouchEnabled(true);
    return true;
}

void ScrollView::setContainer(SceneNode* container) {
    if (container && container == _container) return;
    if (_container) _container->removeFromParent();
    _container = container ? container : SceneNode::create();
    _container->setAnchor({});
    // Not the virtual form, which fills the container.
    SceneNode::addChild(_container, _container->getLocalZOrder(), _container->getName());
    showStart();
}

SceneNode* ScrollView::getContainer() {
    settle();
    return _container;
}

void ScrollView::setContentSize(const Size& size) {
    const float growth = size.height - getContentSize().height;
    SceneNode::setContentSize(size);
    if (!_container) return;
    // Offsets count from the bottom, so keeping the upper edge means adding the growth: when the
    // view goes from 200 to 240, an offset of -300 becomes -260, and both put content height 500
    // at the top.
    if (_offsetSet && _direction == Direction::Vertical) shiftContainer({0, growth});
    // A finger may hold the container past its ends, so a drag is left alone here and `letGo`
    // corrects it later.
    if (_offsetSet && !_dragging) _container->setPosition(clamped(_container->getPosition()));
    settle();
}

void ScrollView::setDirection(Direction direction) {
    _direction = direction;
    settle();
}

// Content smaller than the view makes both ends equal, which pins it to the top or left. In a view
// 200 high, content of 500 ranges from -300 to 0, content of 100 stays at 100. The minimum thus
// never exceeds the maximum, as `std::clamp` demands.
Vec2 ScrollView::minContainerOffset() {
    prepareContainer();
    const Size room = getContentSize() - _container->getContentSize();
    const Vec2 present = _container->getPosition();
    return _direction == Direction::Vertical ? Vec2(present.x, room.height) : Vec2(std::min(0.f, room.width), present.y);
}

Vec2 ScrollView::maxContainerOffset() {
    prepareContainer();
    const float room = getContentSize().height - _container->getContentSize().height;
    const Vec2 present = _container->getPosition();
    return _direction == Direction::Vertical ? Vec2(present.x, std::max(0.f, room)) : Vec2(0, present.y);
}

Vec2 ScrollView::clamped(Vec2 offset) {
    float& value = along(offset);
    value = std::clamp(value, along(minContainerOffset()), along(maxContainerOffset()));
    return offset;
}

// Content that nobody has moved yet shows its start, whenever it gets its size.
void ScrollView::settle() {
    // An override that calls `getContainer` comes back here, so it must use `rawContainer` or
    // guard itself. It must also bear repeated calls.
    prepareContainer();
    if (_offsetSet) return;
    const Vec2 start = _direction == Direction::Vertical ? minContainerOffset() : maxContainerOffset();
    if (start != _container->getPosition()) _container->setPosition(start);
}

void ScrollView::showStart() {
    stopScrolling();
    _offsetSet = false;
    settle();
}

// A timed scroll works out its positions from its two ends, so these shift too; otherwise its next
// step would undo the move.
void ScrollView::shiftContainer(const Vec2& distance) {
    _container->setPosition(_container->getPosition() + distance);
    _scrollFrom += distance;
    _scrollEnd += distance;
}

void ScrollView::place(const Vec2& offset) {
    // Set before `containerMoved`, because a subclass may call `getContainer` there, and `settle`
    // would throw the new offset back to the start.
    _offsetSet = true;
    _container->setPosition(offset);
    containerMoved();
}

void ScrollView::setContentOffset(const Vec2& offset, bool animated) {
    if (animated) return scrollTo(offset, ANIMATED_SECONDS);
    stopScrolling();
    place(clamped(offset));
}

Vec2 ScrollView::getContentOffset() {
    settle();
    return _container->getPosition();
}

void ScrollView::scrollTo(const Vec2& offset, float seconds, Pace pace) {
    if (seconds <= 0) return setContentOffset(offset);
    settle();
    _scrollFrom = _container->getPosition();
    _scrollEnd = clamped(offset);
    _scrollTime = seconds;
    _scrollElapsed = 0;
    _scrollPace = pace;
    _motion = Motion::Scroll;
}

void ScrollView::setTouchEnabled(bool enabled) {
    if (enabled == isTouchEnabled()) return;
    if (!enabled) {
        Engine::getInstance()->dispatcher()->remove(_touchListener);
        _touchListener = nullptr;
        if (_finger) letGo(false);
        return;
    }
    _touchListener = listenToTouches(this, _swallow);
}

void ScrollView::setSwallowTouches(bool swallow) {
    _swallow = swallow;
    if (_touchListener) _touchListener->setSwallowTouches(swallow);
}

void ScrollView::addChild(SceneNode* child, int z, int tag) { _container->addChild(child, z, tag); }

void ScrollView::addChild(SceneNode* child, int z, const std::string& name) { _container->addChild(child, z, name); }

void ScrollView::visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) {
    if (!isVisible()) return;
    settle();
    renderer->pushClip(Rect({}, getContentSize()), parentTransform * getNodeToParentTransform());
    SceneNode::visit(renderer, parentTransform, flags);
    renderer->popClip();
}

void ScrollView::onEnter() {
    settle();
    SceneNode::onEnter();
    startUpdate();
}

bool ScrollView::onTouchBegan(Touch* touch, Event*) {
    if (_finger || !touchReaches(this, touch->location())) return false;
    if (!Rect({}, getContentSize()).contains(toLocal(touch->location()))) return false;
    // A touch alone halts a throw or scroll. If that leaves the container past an end, `letGo`
    // brings it back even without a drag.
    stopScrolling();
    _finger = touch;
    _tap = true;
    _touchMoved = false;
    _speed = _pulled = 0;
    return true;
}

void ScrollView::onTouchMoved(Touch* touch, Event*) {
    if (touch != _finger) return;
    const Vec2 way = touch->location() - touch->start();
    if (way.length() >= DRAG_DISTANCE) _tap = false;
    if (!_dragging) {
        const Vec2 local = toLocal(touch->location()) - toLocal(touch->start());
        // True when the way along the direction is at least as long as the way across. In a
        // vertical view (3, 4) passes with 8 >= 7, while (4, 3) fails with 6 >= 7. The finger may
        // still pass later, since the way is measured from the start of the touch.
        const bool isAlong = std::abs(along(local)) * 2 >= std::abs(local.x) + std::abs(local.y);
        if (way.length() < DRAG_DISTANCE || !isAlong) return;
        _dragging = _touchMoved = true;
    }
    stopScrolling();
    settle();
    // Just the latest step counts, so the container doesn't jump by the way that passed before the
    // drag began.
    const float step = along(toLocal(touch->location()) - toLocal(touch->previous()));
    Vec2 offset = _container->getPosition();
    along(offset) += step;
    _pulled += step;
    place(_bounce ? offset : clamped(offset));
}

void ScrollView::onTouchEnded(Touch* touch, Event*) {
    if (touch == _finger) letGo(true);
}

void ScrollView::onTouchCancelled(Touch* touch, Event*) {
    if (touch == _finger) letGo(false);
}

void ScrollView::letGo(bool thrown) {
    _finger = nullptr;
    const bool wasDragging = _dragging;
    _dragging = false;
    // Code may have begun a scroll since the finger last moved.
    if (isScrolling()) return;
    const Vec2 offset = getContentOffset();
    const Vec2 end = clamped(offset);
    if (end != offset)
        scrollTo(end, BACK_SECONDS, Pace::EaseOut);
    else if (thrown && wasDragging && std::abs(_speed) >= SLOWEST)
        _motion = Motion::RunOut;
}

void ScrollView::update(float seconds) {
    settle();
    // The listener was taken away in the middle of a touch.
    if (_dragging && !_finger) letGo(false);
    if (seconds <= 0) return;
    if (_dragging) {
        // The mean of the last frames: a finger that rests before it lifts throws nothing.
        _speed = (_speed + _pulled / seconds) / 2;
        _pulled = 0;
    }
    if (_motion == Motion::RunOut) return runOut(seconds);
    if (_motion == Motion::Scroll) scroll(seconds);
}

void ScrollView::runOut(float seconds) {
    const float speed = _speed * std::exp(-SLOWING * seconds);
    Vec2 offset = _container->getPosition();
    // The integral of the falling speed, so the way doesn't depend on the frame rate. A throw at
    // 600 points a second covers about (600 - 15) / 3.08 = 190 points.
    along(offset) += (_speed - speed) / SLOWING;
    _speed = speed;
    if (std::abs(speed) < SLOWEST) stopScrolling();
    const Vec2 end = clamped(offset);
    if (end == offset) return place(offset);
    stopScrolling();
    place(_bounce ? offset : end);
    if (_bounce) scrollTo(end, BACK_SECONDS, Pace::EaseOut);
}

void ScrollView::scroll(float seconds) {
    _scrollElapsed += seconds;
    if (_scrollElapsed >= _scrollTime) {
        // Stopped before `place`, so that a scroll begun inside `containerMoved` isn't cancelled.
        stopScrolling();
        return place(_scrollEnd);
    }
    place(_scrollFrom.lerp(_scrollEnd, eased(_scrollPace, _scrollElapsed / _scrollTime)));
}

}  // namespace engine
