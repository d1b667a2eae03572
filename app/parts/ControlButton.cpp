/*
 * Turns touches into control events, with a bounce between lifting the finger and the report.
 * Children go into an inner root node, and only that node is scaled. `onTouchEnded` decides
 * whether it was a tap, switches the dispatcher off and starts the bounce; `report` then plays the
 * sound, sends the event and switches the dispatcher on again. Each hold must be released, so the
 * destructor, `onExit` and a timer do it as well.
 */
#include "app/parts/ControlButton.h"

#include "engine/action/Actions.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "lib/Assert.h"
#include "lib/Audio.h"

namespace talvek::parts {

namespace {

constexpr const char* SOUNDS[] = {"se_1001", "se_1004", nullptr, "se_1003", "se_1009", "se_1016"};
constexpr int NO_TAG = -1;
// A finger that went further did not mean the button.
constexpr float TAP_SLOP = 16;
constexpr float EASE_RATE = 0.3f;
constexpr auto KEY_RELEASE = "ControlButton::releaseEvents";
// Longer than any bounce.
constexpr float LONGEST_HOLD = 0.5f;

void playTap(int kind) {
    // Kinds outside the table and its null entry play nothing.
    const char* const sound = kind >= 0 && kind < int(std::size(SOUNDS)) ? SOUNDS[kind] : nullptr;
    if (sound) Audio::getInstance()->playSE(sound);
}

}  // namespace

// Without this, a button destroyed in mid-hold would leave the dispatcher off and a timer pointing
// at a dead object.
ControlButton::~ControlButton() { releaseEvents(); }

ControlButton* ControlButton::create() { return make<ControlButton>(); }

bool ControlButton::init() {
    // Made before the base's `init`, so that the overridden `addChild` and `setContentSize` find
    // the root if they are called from there.
    if (!_rootNode) {
        _rootNode = SceneNode::create();
        _rootNode->setAnchor({0.5f, 0.5f});
        // Names the base's version, because the override would add the root to itself.
        engine::ControlButton::addChild(_rootNode, 0, "");
    }
    return engine::ControlButton::init();
}

void ControlButton::setCallback(Callback callback, int events) {
    // The target is added only while no callback is set. Replacing a callback therefore keeps the
    // events given earlier and ignores the new ones.
    if (!_callback) {
        ASSERTED(callback);
        addTarget(
            this, [this](Ref*, EventType event) { onControlEvent(event); }, events);
    }
    _callback = std::move(callback);
}

void ControlButton::onControlEvent(EventType event) { call(_callback, this, event); }

void ControlButton::disableSwallowTouches() { touchListener()->setSwallowTouches(false); }

void ControlButton::addChild(SceneNode* child, int z, int tag) {
    if (ASSERTED(_rootNode)) _rootNode->addChild(child, z, tag);
}

void ControlButton::addChild(SceneNode* child, int z, const std::string& name) {
    if (ASSERTED(_rootNode)) _rootNode->addChild(child, z, name);
}

void ControlButton::setContentSize(const Size& size) {
    engine::ControlButton::setContentSize(size);
    if (!ASSERTED(_rootNode)) return;
    _rootNode->setContentSize(size);
    // The root's anchor is its middle, so placing it at the button's centre makes the zoom grow
    // and shrink around that point.
    _rootNode->setPosition(Vec2(size) / 2);
}

void ControlButton::setHighlighted(bool highlighted) {
    setState(highlighted);
    // Only the press is animated here. The way back to full size belongs to `onTouchEnded` and
    // `comeToRest`.
    if (!highlighted || !isZoomOnTouchDown()) return;
    _rootNode->stopActions();
    _rootNode->runAction(EaseOut::create(ScaleTo::create(0.05f, 0.9f), EASE_RATE));
}

bool ControlButton::onTouchBegan(Touch* touch, Event* event) {
    // Refuses a new touch while the root still runs an action, so a second press can't cut into a
    // bounce.
    return _rootNode->actionCount() == 0 && engine::ControlButton::onTouchBegan(touch, event);
}

// A finger that moved by 12 and 9 went 15 and still taps; one that moved by 12 and 12 went about
// 17 and does not.
void ControlButton::onTouchEnded(Touch* touch, Event*) {
    // Another finger may have changed the page meanwhile.
    const bool isTap = isShown() && isTouchInside(touch) && (touch->location() - touch->start()).length() <= TAP_SLOP;
    setPushed(false);
    setHighlighted(false);
    // From here until the report no other touch is dispatched, so a second button can't be pressed
    // during the bounce.
    holdEvents();
    if (!isZoomOnTouchDown()) return report(isTap);
    // Ends the shrinking of the press if it still runs. The bounce takes 0.15 seconds in all, well
    // within the longest hold.
    _rootNode->stopActions();
    _rootNode->runAction(Sequence::create({
        EaseIn::create(ScaleTo::create(0.1f, 1.1f), EASE_RATE),
        EaseOut::create(ScaleTo::create(0.05f, 1), EASE_RATE),
        Call::create([this, isTap] { report(isTap); }),
    }));
}

void ControlButton::onTouchCancelled(Touch* touch, Event* event) {
    engine::ControlButton::onTouchCancelled(touch, event);
    comeToRest();
}

void ControlButton::report(bool isTap) {
    // A handler may remove the button, yet `releaseEvents` still has to run on it afterwards.
    const RefPtr<ControlButton> kept(this);
    // Once more, if the tree stood still in mid-bounce.
    holdEvents();
    if (isTap) {
        // A tag other than -1 silences the button, and `soundKind` stays silent from then on.
        if (getTag() != NO_TAG) soundKind = SILENT;
        playTap(soundKind);
    }
    // Sent while the dispatcher is still off, so touches come through again only after the
    // handlers have run.
    sendEvent(isTap ? TouchUpInside : TouchUpOutside);
    releaseEvents();
}

void ControlButton::onExit() {
    engine::ControlButton::onExit();
    // A tap that was not reported by now is not meant for what comes next.
    comeToRest();
    // Stopping the actions also drops the pending `report`, which would have released the events.
    releaseEvents();
}

void ControlButton::comeToRest() {
    _rootNode->stopActions();
    _rootNode->setScale(1);
}

void ControlButton::holdEvents() {
    // A second call during a hold keeps the first timer. If that timer has already fired, the call
    // starts a new hold.
    if (_isHoldingEvents) return;
    _isHoldingEvents = true;
    Engine* const engine = Engine::getInstance();
    engine->dispatcher()->setEnabled(false);
    // By the engine's clock: a bounce whose tree is paused must not leave the whole game deaf.
    void* const key = &_isHoldingEvents;
    // The member's address serves as a key of this button alone, so unscheduling can't hit another
    // button's timer.
    engine->scheduler()->scheduleOnce([this](float) { releaseEvents(); }, key, KEY_RELEASE, LONGEST_HOLD);
}

void ControlButton::releaseEvents() {
    // A button that holds nothing leaves the dispatcher alone; otherwise one leaving the scene
    // could end another's hold.
    if (!_isHoldingEvents) return;
    _isHoldingEvents = false;
    Engine* const engine = Engine::getInstance();
    void* const key = &_isHoldingEvents;
    engine->scheduler()->unschedule(key, KEY_RELEASE);
    engine->dispatcher()->setEnabled(true);
}

}  // namespace talvek::parts
