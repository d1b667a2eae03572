#pragma once

#include <memory>

#include "engine/host/Steps.h"

namespace wander {

// Steps that come by standard input, a line each. Standard output answers each line with a word, and the game stands still
// until the next: "done", "failed" after a wait in vain, or "refused" when a request has failed before it was done.
class Conversation {
public:
    explicit Conversation(const std::string& controlUrl) : _controlUrl(controlUrl) {}

    // Once a turn. Done when the input ends.
    engine::Steps::Progress advance(engine::Application& application);

private:
    std::string _controlUrl;
    std::unique_ptr<engine::Steps> _steps;
};

}  // namespace wander
