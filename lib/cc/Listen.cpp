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

void listenOnce(const std::string& event, std::function<void(Event*)> handler) {
    const auto listener = RefPtr<CustomListener>::adopt(new CustomListener);
    listener->init(event, [listener = listener.get(), handler = std::move(handler)](Event* told) {
        Engine::getInstance()->dispatcher()->remove(listener);
        handler(told);
    });
    Engine::getInstance()->dispatcher()->add(listener);
}

void stopListening(SceneNode* owner, const std::string& event) { Engine::getInstance()->dispatcher()->removeAll(event, owner); }

}  // namespace talvek
