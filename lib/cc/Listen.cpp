#include "lib/cc/Listen.h"

#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/SceneNode.h"

namespace talvek {

void listen(SceneNode* owner, const std::string& event, std::function<void()> handler) {
    listen(owner, event, [handler = std::move(handler)](Event*) { handler(); });
}

void listen(SceneNode* owner, const std::string& event, std::function<void(Event*)> handler) {
    Engine::getInstance()->dispatcher()->add(CustomListener::create(event, whileAlive(owner, std::move(handler))), owner);
}

void stopListening(SceneNode* owner, const std::string& event) { Engine::getInstance()->dispatcher()->removeAll(event, owner); }

}  // namespace talvek
