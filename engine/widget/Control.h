#pragma once

#include <functional>
#include <vector>

#include "engine/event/Listeners.h"
#include "engine/event/Touch.h"
#include "engine/scene/SceneNode.h"

namespace engine {

// Base of what is pressed or set. A press gives TouchDown, then exactly one of the other touch events.
class Control : public SceneNode {
public:
    // A mask with fixed numbers.
    enum EventType { TouchDown = 1, TouchUpInside = 32, TouchUpOutside = 64, TouchCancelled = 128, ValueChanged = 256 };
    enum class State { Normal, Highlighted, Disabled };
    using Target = std::function<void(RefCounted* sender, EventType type)>;

    static Control* create();
    bool init() override;

    // The same owner and bit again replace the function.
    void addTarget(const void* owner, Target target, int mask);
    void removeTarget(const void* owner, int mask);
    // Calls the targets at once, in order of adding. A disabled control sends nothing.
    virtual void sendEvent(EventType type);

    virtual void setEnabled(bool enabled);
    bool isEnabled() const { return _enabled; }
    virtual void setHighlighted(bool highlighted);
    bool isHighlighted() const { return _highlighted; }
    void setPushed(bool pushed) { _pushed = pushed; }
    bool isPushed() const { return _pushed; }
    State state() const { return !_enabled ? State::Disabled : _highlighted ? State::Highlighted : State::Normal; }

    // The content rectangle in own space, whatever the scale of the children.
    bool isTouchInside(const Touch* touch) const;
    TouchListener* touchListener() const { return _touchListener; }
    virtual bool onTouchBegan(Touch* touch, Event* event);
    virtual void onTouchMoved(Touch* touch, Event* event);
    virtual void onTouchEnded(Touch* touch, Event* event);
    virtual void onTouchCancelled(Touch* touch, Event* event);
    void onExit() override;

private:
    struct Entry {
        const void* owner;
        int bit;
        Target target;
    };
    Entry* find(const void* owner, int bit);

    std::vector<Entry> _targets;
    RefPtr<TouchListener> _touchListener;
    bool _enabled = true;
    bool _highlighted = false;
    bool _pushed = false;
};

}  // namespace engine
