/*
 * Wraps a handle node and moves it sideways with the finger. Every touch event goes through
 * follow, which checks the area, limits x, moves the slider and dispatches the new place.
 */
#include "app/parts/common/Slider.h"

#include <algorithm>

#include "engine/event/EventDispatcher.h"
#include "engine/event/Touch.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"

namespace talvek::parts {

Slider* Slider::create(SceneNode* handle) { return make<Slider>(handle); }

bool Slider::init(SceneNode* handle) {
    if (!SceneNode::init() || !ASSERTED(handle)) return false;
    setContentSize(handle->getContentSize());
    setAnchor(handle->getAnchor());
    setScale(handle->getScaleX(), handle->getScaleY());
    // The slider has taken it over; else the handle would be scaled twice.
    handle->setScale(1);
    // The handle's anchor goes onto the slider's equal anchor, so that both cover the same area.
    handle->setPosition(getAnchorInPoints());
    addChild(handle);
    moveRange = {{}, {Engine::getInstance()->visibleSize().width, getContentSize().height * getScaleY()}};
    setupHandler();
    return true;
}

void Slider::setupHandler() {
    TouchListener* const listener = TouchListener::create();
    // Every touch is accepted, as follow checks the area each time: a finger that starts outside
    // moves the handle once it comes in.
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        follow(touch);
        return true;
    };
    listener->onTouchMoved = listener->onTouchEnded = [this](Touch* touch, Event*) { follow(touch); };
    Engine::getInstance()->dispatcher()->add(listener, this);
}

void Slider::follow(const Touch* touch) {
    const Vec2 finger = touch->location();
    if (!isSlideEnabled || !touchArea.contains(finger)) return;
    // With a range from 40 to 280, a finger at 300 gives 280. Its height is only passed on.
    _position = {std::max(moveRange.minX(), std::min(finger.x, moveRange.maxX())), finger.y};
    setWorldPosition({_position.x, getWorldPosition().y});
    Engine::getInstance()->dispatcher()->dispatch(KEY_POSITION_NOTIFFICATE, &_position);
}

}  // namespace talvek::parts
