/*
 * Turns touches into events for registered targets. A touch that begins on an enabled control and
 * reaches it is claimed by returning true; its moves change only the highlight, and its end is
 * told as inside or outside by where the finger lifts. Targets are stored by owner and single
 * event bit, which lets sendEvent look each one up again just before calling it.
 */
#include "engine/widget/Control.h"

#include <algorithm>

#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Reach.h"
#include "engine/widget/ViewTouches.h"

namespace engine {

Control* Control::create() { return make<Control>(); }

bool Control::init() {
    if (!SceneNode::init()) return false;
    setAnchor({0.5f, 0.5f});
    _touchListener = listenToTouches(this, true);
    return true;
}

Control::Entry* Control::find(const void* owner, int bit) {
    for (Entry& entry : _targets)
        if (entry.owner == owner && entry.bit == bit) return &entry;
    return nullptr;
}

void Control::addTarget(const void* owner, Target target, int mask) {
    for (const int bit : {TouchDown, TouchUpInside, TouchUpOutside, TouchCancelled, ValueChanged}) {
        if (!(mask & bit)) continue;
        // Adding again for the same owner and event replaces the target and keeps its place in the
        // order.
        if (Entry* entry = find(owner, bit))
            entry->target = target;
        else
            _targets.push_back({owner, bit, target});
    }
}

void Control::removeTarget(const void* owner, int mask) {
    const auto isMeant = [=](const Entry& entry) { return entry.owner == owner && (entry.bit & mask); };
    _targets.erase(std::remove_if(_targets.begin(), _targets.end(), isMeant), _targets.end());
}

void Control::sendEvent(EventType type) {
    if (!_enabled) return;
    const RefPtr<Control> keep(this);
    // Targets may add or remove entries while they are called, which would upset a walk over
    // _targets itself. An owner that first registers for this event meanwhile has to wait for the
    // next one.
    std::vector<const void*> owners;
    for (const Entry& entry : _targets)
        if (entry.bit == type) owners.push_back(entry.owner);
    for (const void* owner : owners) {
        // Gone if an earlier target has removed it; its owner may be gone too.
        if (const Entry* entry = find(owner, type)) call(entry->target, this, type);
    }
}

void Control::setEnabled(bool enabled) { _enabled = enabled; }

void Control::setHighlighted(bool highlighted) { _highlighted = highlighted; }

bool Control::isTouchInside(const Touch* touch) const {
    return Rect(Vec2(), getContentSize()).contains(toLocal(touch->location()));
}

bool Control::onTouchBegan(Touch* touch, Event*) {
    if (!_enabled || !isTouchInside(touch) || !touchReaches(this, touch->location())) return false;
    setPushed(true);
    setHighlighted(true);
    sendEvent(TouchDown);
    return true;
}

void Control::onTouchMoved(Touch* touch, Event*) {
    const bool inside = isTouchInside(touch);
    if (inside != _highlighted) setHighlighted(inside);
}

void Control::onTouchEnded(Touch* touch, Event*) {
    const bool inside = isTouchInside(touch);
    // The states are reset even if the control was disabled during the press; only the event is
    // then held back, by sendEvent.
    setPushed(false);
    setHighlighted(false);
    sendEvent(inside ? TouchUpInside : TouchUpOutside);
}

void Control::onTouchCancelled(Touch*, Event*) {
    setPushed(false);
    setHighlighted(false);
    sendEvent(TouchCancelled);
}

void Control::onExit() {
    SceneNode::onExit();
    // The press itself goes on: a table may reload while the finger is down, and the row is back when it lifts.
    if (_highlighted) setHighlighted(false);
}

}  // namespace engine
