#pragma once

#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"

namespace engine {

// Lets a view hear touches: its listener, which hands each of them to the view's own virtual handlers.
template <class View>
TouchListener* listenToTouches(View* view, bool swallow) {
    TouchListener* const listener = TouchListener::create();
    listener->setSwallowTouches(swallow);
    listener->onTouchBegan = [view](Touch* touch, Event* event) { return view->onTouchBegan(touch, event); };
    listener->onTouchMoved = [view](Touch* touch, Event* event) { view->onTouchMoved(touch, event); };
    listener->onTouchEnded = [view](Touch* touch, Event* event) { view->onTouchEnded(touch, event); };
    listener->onTouchCancelled = [view](Touch* touch, Event* event) { view->onTouchCancelled(touch, event); };
    Engine::getInstance()->dispatcher()->add(listener, view);
    return listener;
}

}  // namespace engine
