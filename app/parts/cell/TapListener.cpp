/*
 * Builds touch listeners for a node and registers them with the dispatcher. The tap listener lets
 * touches through to others and judges by distance, while the screen and modal listeners swallow
 * what they accept.
 */
#include "app/parts/cell/TapListener.h"

#include <memory>

#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Reach.h"

namespace talvek::parts {

void addTapListener(SceneNode* node, std::function<void(Touch*)> onTap) {
    TouchListener* const listener = TouchListener::create();
    // A finger that scrolls a list and comes back ends where it began.
    const auto hasDragged = std::make_shared<bool>(false);
    // The closures outlive this call and share the flag through the pointer; each new touch clears
    // it.
    listener->onTouchBegan = [node, hasDragged](Touch* touch, Event*) {
        *hasDragged = false;
        return touchReaches(node, touch->start()) && node->worldBox().contains(touch->start());
    };
    listener->onTouchMoved = [hasDragged](Touch* touch, Event*) {
        if (touch->location().distance(touch->start()) > DRAG_DISTANCE) *hasDragged = true;
    };
    listener->onTouchEnded = [node, hasDragged, onTap = std::move(onTap)](Touch* touch, Event*) {
        // The distance is measured once more because the finger may lift at a point that no move
        // reported.
        const bool isTap = !*hasDragged && touch->location().distance(touch->start()) <= DRAG_DISTANCE;
        // The box is read again, since the node may have moved under the finger.
        if (isTap && node->worldBox().contains(touch->location())) call(onTap, touch);
    };
    Engine::getInstance()->dispatcher()->add(listener, node);
}

void addScreenTapListener(SceneNode* node, std::function<void()> onTap) {
    TouchListener* const listener = TouchListener::create();
    listener->setSwallowTouches(true);
    listener->onTouchBegan = [](Touch*, Event*) { return true; };
    listener->onTouchEnded = [onTap = std::move(onTap)](Touch*, Event*) { call(onTap); };
    Engine::getInstance()->dispatcher()->add(listener, node);
}

void addModalListener(SceneNode* node, std::function<bool(Touch*)> takes) {
    TouchListener* const listener = TouchListener::create();
    listener->setSwallowTouches(true);
    // A false answer leaves the touch to whatever lies below.
    listener->onTouchBegan = [takes = std::move(takes)](Touch* touch, Event*) { return takes(touch); };
    Engine::getInstance()->dispatcher()->add(listener, node);
}

}  // namespace talvek::parts
