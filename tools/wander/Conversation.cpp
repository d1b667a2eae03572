/*
 * Runs steps that arrive line by line and answers each line once its steps are over or a request
 * has failed. In each turn, advance sees to it that the game's two error handlers are wrapped,
 * moves the steps on and, when they are over, answers and reads the next line. The wrapped
 * handlers tell it of failures through one shared flag.
 */
#include "tools/wander/Conversation.h"

#include <iostream>
#include <string>
#include <utility>

#include "engine/base/Work.h"
#include "engine/event/EventDispatcher.h"
#include "engine/host/Application.h"
#include "engine/scene/Engine.h"
#include "lib/Api/Api.h"

namespace wander {

using namespace engine;
using Progress = Steps::Progress;

namespace {

constexpr float LONGEST_REQUEST = 10;

bool hasRequestFailed = false;

// Takes note, and passes the failure on to the game.
struct Witness {
    talvek::Api::ErrorHandler handler;
    void operator()(talvek::ApiBase* request, VariantValue& response, int code) const {
        hasRequestFailed = true;
        call(handler, request, response, code);
    }
};

void watch(talvek::Api::ErrorHandler& handler) {
    // Asked in every turn, since a handler may have been set anew. One that is a Witness already
    // is left alone, or the wrappers would nest deeper each turn.
    if (!handler.target<Witness>()) handler = Witness{std::move(handler)};
}

}  // namespace

Progress Conversation::advance(Application& application) {
    watch(talvek::Api::getInstance()->_errorHandler);
    watch(talvek::Api::getInstance()->_fallbackErrorHandler);
    if (_steps) {
        _steps->advance(application);
        const bool isOver = _steps->isDone() || _steps->hasFailed();
        if (!isOver && !hasRequestFailed) return Progress::NeedsTurn;
        // Requests that the step has sent are its own, whoever asks the server.
        Work::awaitAll(LONGEST_REQUEST);
        // Steps that are broken off may have left finger 0 down.
        if (!isOver) Engine::getInstance()->dispatcher()->touch(TouchPhase::Cancelled, 0, {});
        std::cout << (_steps->hasFailed() ? "failed" : isOver ? "done" : "refused") << std::endl;
    }
    std::string line;
    if (!std::getline(std::cin, line)) return Progress::Done;
    // Cleared only after the wait above, so that a late failure of the last line's requests is not
    // laid to the new line.
    hasRequestFailed = false;
    _steps = std::make_unique<Steps>();
    _steps->setControlUrl(_controlUrl);
    if (!_steps->read(line)) return Progress::Failed;
    return Progress::NeedsTurn;
}

}  // namespace wander
