#pragma once

#include <functional>
#include <string>

#include "lib/Names.h"

namespace engine {
class SceneNode;
struct Event;
}  // namespace engine

namespace talvek {

// Calls the handler at each event of that name for as long as the owner lives, on stage or off. The handler may use
// the owner's bare `this`, and may remove the owner.
void listen(SceneNode* owner, const std::string& event, std::function<void()> handler);
// For events that carry data.
void listen(SceneNode* owner, const std::string& event, std::function<void(Event*)> handler);
// Only the next event of that name, whoever has gone until then.
void listenOnce(const std::string& event, std::function<void(Event*)> handler);
void stopListening(SceneNode* owner, const std::string& event);

}  // namespace talvek
