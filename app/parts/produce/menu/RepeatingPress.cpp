/*
 * Drives the steps from touch events and from timed actions run on the owner node. A touch down
 * arms a wait; when it runs out, repeat() takes a step, marks the press as repeating and arms the
 * next wait. The other events go to release(), which stops the wait and either ends the repeating
 * or takes the single step of a tap. The callbacks capture this object, so it must live as long as
 * they can run.
 */
#include "app/parts/produce/menu/RepeatingPress.h"

#include "app/parts/ControlButton.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {
constexpr float FIRST_WAIT = 0.5f, SECOND_WAIT = 0.2f, INTERVAL = 0.1f;
}

std::string plusImage(bool enabled) { return format("2d/common/btn/common_btn_plus_%s.png", enabled ? "enabled" : "disabled"); }

std::string minusImage(bool enabled) { return format("2d/common/btn/common_btn_minus_%s.png", enabled ? "enabled" : "disabled"); }

void RepeatingPress::bind(SceneNode* owner, SceneNode* button) {
    auto* const control = dynamic_cast<ControlButton*>(button);
    if (!ASSERTED(control)) return;
    _owner = owner;
    _button = control;
    control->disableSwallowTouches();
    const auto onEvent = [this](ControlButton*, Control::EventType event) {
        // Something has opened over the finger.
        if (event == Control::TouchCancelled && isCancelled) *isCancelled = true;
        event == Control::TouchDown ? press() : release();
    };
    control->setCallback(whileAlive(owner, onEvent),
                         Control::TouchDown | Control::TouchUpInside | Control::TouchUpOutside | Control::TouchCancelled);
}

void RepeatingPress::press() {
    if (_isRepeating) return;
    if (isCancelled) *isCancelled = false;
    _stepCount = 0;
    stepAfter(FIRST_WAIT);
}

void RepeatingPress::release() {
    // The exchange empties _wait first, and its temporary keeps the action alive until
    // stopAction() returns.
    if (_wait) _owner->stopAction(std::exchange(_wait, nullptr).get());
    // A press that has repeated ends here, so lifting the finger adds no extra step.
    if (std::exchange(_isRepeating, false)) return call(onRepeatEnd);
    if (!isCancelled || !*isCancelled) step();
}

void RepeatingPress::stepAfter(float seconds) {
    _wait = _owner->runAction(Sequence::create({Delay::create(seconds), Call::create([this] { repeat(); })}));
}

void RepeatingPress::repeat() {
    if (!_isRepeating && isCancelled && *isCancelled) return;
    const bool hasStepped = step();
    if (!std::exchange(_isRepeating, true)) call(onRepeatStart);
    // A button that was switched off under the finger never reports the release.
    if (!_button->isEnabled()) return release();
    // It rests a little after each of the first two steps.
    if (hasStepped) stepAfter(++_stepCount <= 2 ? SECOND_WAIT : INTERVAL);
}

}  // namespace talvek::parts
