/*
 * Builds the three kinds of listener without attaching them: being added to the dispatcher is a
 * separate step.
 */
#include "engine/event/Listeners.h"

namespace engine {

TouchListener* TouchListener::create() { return make<TouchListener>(); }

// Copies the callbacks and both switches but not the attachment: the copy has no node and priority
// 0, and hears nothing until it is added itself.
TouchListener* TouchListener::clone() const {
    TouchListener* copy = create();
    copy->onTouchBegan = onTouchBegan;
    copy->onTouchMoved = onTouchMoved;
    copy->onTouchEnded = onTouchEnded;
    copy->onTouchCancelled = onTouchCancelled;
    copy->setSwallowTouches(_swallow);
    copy->setEnabled(isEnabled());
    return copy;
}

KeyListener* KeyListener::create() {
    auto* listener = new KeyListener;
    listener->autorelease();
    return listener;
}

CustomListener* CustomListener::create(const std::string& name, std::function<void(Event*)> function) {
    return make<CustomListener>(name, std::move(function));
}

bool CustomListener::init(const std::string& name, std::function<void(Event*)> function) {
    _name = name;
    _function = std::move(function);
    return true;
}

}  // namespace engine
