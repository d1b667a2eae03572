#include "app/scene/BackKeyController.h"

#include <algorithm>

#include "app/parts/tutorial/TutorialMask.h"
#include "engine/event/EventDispatcher.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "lib/Assert.h"
#include "lib/CrashlyticsUtil.h"

namespace talvek {

namespace {
constexpr int BACK_KEY = 6;
constexpr float REST_SECONDS = 0.5f;
constexpr int LISTENER_PRIORITY = 65535;
}  // namespace

std::unique_ptr<BackKeyController> BackKeyController::create() {
    auto controller = std::make_unique<BackKeyController>();
    BackKeyController* const self = controller.get();
    self->_listener = KeyListener::create();
    if (!ASSERTED(self->_listener)) return nullptr;
    self->_listener->onReleased = [self](int code, Event*) {
        if (code == BACK_KEY) self->fire();
    };
    Engine::getInstance()->dispatcher()->add(self->_listener, LISTENER_PRIORITY);
    return controller;
}

BackKeyController::~BackKeyController() {
    Engine::getInstance()->dispatcher()->remove(_listener);
    Engine::getInstance()->scheduler()->unschedule(this, KEY_SCHEDULE);
}

void BackKeyController::pop() {
    if (ASSERTED(!_receivers.empty())) _receivers.pop_back();
}

void BackKeyController::remove(BackKeyRecievable* receiver) {
    _receivers.erase(std::remove(_receivers.begin(), _receivers.end(), receiver), _receivers.end());
}

// During a lesson nobody hears of it.
void BackKeyController::fire() {
    if (!_enabled || HttpClient::getInstance()->isBusy() || parts::TutorialMask::isGuiding()) return;
    // A receiver may close others while it looks at the key.
    const auto asked = _receivers;
    const bool isTaken = std::any_of(asked.rbegin(), asked.rend(), [this](BackKeyRecievable* receiver) {
        const bool isThere = std::find(_receivers.begin(), _receivers.end(), receiver) != _receivers.end();
        return isThere && receiver->onBackKeyEventRecieved();
    });
    if (!isTaken) return;
    CrashlyticsUtil::log("[operator()] BackKey Fired");
    _enabled = false;
    Engine::getInstance()->scheduler()->scheduleOnce([this](float) { _enabled = true; }, this, KEY_SCHEDULE, REST_SECONDS);
}

}  // namespace talvek
