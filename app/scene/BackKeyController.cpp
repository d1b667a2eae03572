/*
 * Offers a released back key to the receivers in the order the player sees them, which can differ
 * from the order they were added. The listener set up in create calls fire, which walks a sorted
 * copy of the list from its end. Once one takes the key, fire switches itself off until a
 * scheduled call switches it on again. Receivers are bare pointers, so each must be removed before
 * it dies.
 */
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

// For nodes of one parent.
bool isDrawnOver(const BackKeyRecievable* receiver, const BackKeyRecievable* other) {
    const auto* const node = dynamic_cast<const SceneNode*>(receiver);
    const auto* const otherNode = dynamic_cast<const SceneNode*>(other);
    const SceneNode* const parent = node ? node->getParent() : nullptr;
    // Without a common parent neither counts as lying over the other, and the order of adding
    // stands.
    if (!parent || !otherNode || otherNode->getParent() != parent) return false;
    const auto siblings = parent->getChildren();
    return std::find(siblings.begin(), siblings.end(), node) > std::find(siblings.begin(), siblings.end(), otherNode);
}

// The newest goes last, but beneath what lies over it.
std::vector<BackKeyRecievable*> inOrderOfSight(const std::vector<BackKeyRecievable*>& receivers) {
    std::vector<BackKeyRecievable*> sorted;
    for (BackKeyRecievable* const receiver : receivers) {
        const auto isOver = [receiver](const BackKeyRecievable* other) { return isDrawnOver(other, receiver); };
        // If A was added before B but is drawn over it, B is inserted in front of A. Read from the
        // end, A is asked first.
        sorted.insert(std::find_if(sorted.begin(), sorted.end(), isOver), receiver);
    }
    return sorted;
}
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
    // The pending call captures this and must not run after the controller is gone.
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
    const auto asked = inOrderOfSight(_receivers);
    const bool isTaken = std::any_of(asked.rbegin(), asked.rend(), [this](BackKeyRecievable* receiver) {
        // Only the pointer is compared: a receiver removed by an earlier one may be destroyed
        // already.
        const bool isThere = std::find(_receivers.begin(), _receivers.end(), receiver) != _receivers.end();
        return isThere && receiver->onBackKeyEventRecieved();
    });
    // A key that nobody took starts no rest.
    if (!isTaken) return;
    CrashlyticsUtil::log("[operator()] BackKey Fired");
    _enabled = false;
    Engine::getInstance()->scheduler()->scheduleOnce([this](float) { _enabled = true; }, this, KEY_SCHEDULE, REST_SECONDS);
}

}  // namespace talvek
