#include "app/parts/cell/TapListener.h"

#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Reach.h"

namespace talvek::parts {

void addTapListener(SceneNode* node, std::function<void(Touch*)> onTap) {
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [node](Touch* touch, Event*) {
        return touchReaches(node, touch->start()) && node->worldBox().contains(touch->start());
    };
    listener->onTouchEnded = [node, onTap = std::move(onTap)](Touch* touch, Event*) {
        const bool isTap = touch->location().distance(touch->start()) <= DRAG_DISTANCE;
        if (isTap && node->worldBox().contains(touch->location())) call(onTap, touch);
    };
    Engine::getInstance()->dispatcher()->add(listener, node);
}

}  // namespace talvek::parts
