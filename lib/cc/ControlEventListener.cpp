/*
 * Keeps one entry for each control, holding a reference and its handler, and registers itself once
 * as the control's target. Events of all controls arrive in one method, which looks the handler up
 * at that moment, so a handler can be replaced without binding anew.
 */
#include "lib/cc/ControlEventListener.h"

#include "lib/Assert.h"

namespace talvek {

namespace {
constexpr int ALL_EVENTS = ~0;
}

ControlEventListener::~ControlEventListener() { removeAll(); }

void ControlEventListener::add(Control* control, Handler handler, int events) {
    if (!ASSERTED(control)) return;
    // `try_emplace` changes nothing if the control is known; returning then avoids a second
    // target, which would call the handler twice.
    const bool isNew = _entries.try_emplace(control, control, std::move(handler)).second;
    if (!isNew) return;
    control->addTarget(
        this, [this](Ref* sender, Control::EventType event) { onControlEvent(sender, event); }, events);
}

void ControlEventListener::add(SceneNode* node, Handler handler, int events) {
    add(dynamic_cast<Control*>(node), std::move(handler), events);
}

void ControlEventListener::set(Control* control, Handler handler, int events) {
    if (!ASSERTED(control)) return;
    const auto entry = _entries.find(control);
    if (entry != _entries.end())
        entry->second.second = std::move(handler);
    else
        add(control, std::move(handler), events);
}

void ControlEventListener::remove(SceneNode* node) {
    auto* const control = dynamic_cast<Control*>(node);
    if (!ASSERTED(control)) return;
    const auto entry = _entries.find(control);
    if (entry == _entries.end()) return;
    // The entry may hold the last reference, and `unbind` still needs the control.
    const RefPtr<Control> kept(control);
    _entries.erase(entry);
    unbind(control);
}

void ControlEventListener::removeAll() {
    // The local map keeps the controls alive while they are unbound, and events raised meanwhile
    // find no handler.
    const auto entries = std::move(_entries);
    _entries.clear();
    for (const auto& entry : entries) unbind(entry.first);
}

void ControlEventListener::unbind(Control* control) {
    control->pause();
    control->removeTarget(this, ALL_EVENTS);
}

void ControlEventListener::onControlEvent(Ref* sender, Control::EventType event) {
    auto* const control = dynamic_cast<Control*>(sender);
    if (!_enabled || !ASSERTED(control)) return;
    const auto entry = _entries.find(control);
    if (entry != _entries.end()) call(entry->second.second, control, event);
}

}  // namespace talvek
