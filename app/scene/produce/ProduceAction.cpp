/*
 * Shows a picture in the middle of the window and moves on to ProduceSectionClear when touched.
 */
#include "app/scene/produce/ProduceAction.h"

#include "app/scene/SceneManager.h"
#include "engine/draw/Sprite.h"
#include "engine/event/EventDispatcher.h"
#include "engine/event/Listeners.h"
#include "engine/scene/Engine.h"

namespace talvek::scene {

void ProduceAction::onEnter() {
    Base::onEnter();
    // The picture may be missing; the touch works without it.
    if (Sprite* const picture = Sprite::create("2d/test/test_bg_ProduceAction.png")) {
        picture->setPosition(Vec2(Engine::getInstance()->windowSize()) / 2);
        addChild(picture);
    }
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [](Touch*, Event*) {
        Manager::getInstance()->changeScene("ProduceSectionClear");
        return true;
    };
    // Registered with this scene as the listener's node.
    Engine::getInstance()->dispatcher()->add(listener, this);
}

}  // namespace talvek::scene
