#pragma once

#include <functional>
#include <string>

#include "engine/base/RefCounted.h"

namespace engine {

class SceneNode;
class Touch;

// What a listener is told beside the touch or key. `data` is valid during the call; `node` is the listener's or null.
struct Event {
    std::string name;
    void* data = nullptr;
    SceneNode* node = nullptr;
};

class Listener : public RefCounted {
public:
    // Counts at any time, also in the middle of a touch.
    void setEnabled(bool enabled) { _enabled = enabled; }
    bool isEnabled() const { return _enabled; }
    // False: it is not added.
    virtual bool checkAvailable() const { return true; }

private:
    friend class EventDispatcher;
    bool _enabled = true;
    // When it was added, counted by the dispatcher; 0 while it is not.
    unsigned _addedAt = 0;
    int _priority = 0;
    bool _hasNode = false;
    WeakPtr<SceneNode> _node;
};

// Is told of each finger by itself, also while it holds another one. Whoever answers true to `onTouchBegan` has claimed
// the finger and gets exactly one `onTouchEnded` or `onTouchCancelled`. A cancel only lets go, it is no tap.
class TouchListener : public Listener {
public:
    static TouchListener* create();
    virtual bool init() { return true; }
    virtual TouchListener* clone() const;

    std::function<bool(Touch*, Event*)> onTouchBegan;
    std::function<void(Touch*, Event*)> onTouchMoved;
    std::function<void(Touch*, Event*)> onTouchEnded;
    std::function<void(Touch*, Event*)> onTouchCancelled;

    // Whether a claim keeps the finger from all listeners below. Off at first.
    void setSwallowTouches(bool swallow) { _swallow = swallow; }
    bool isSwallowTouches() const { return _swallow; }

private:
    bool _swallow = false;
};

class KeyListener : public Listener {
public:
    static KeyListener* create();
    std::function<void(int code, Event*)> onPressed;
    std::function<void(int code, Event*)> onReleased;
};

class CustomListener : public Listener {
public:
    static CustomListener* create(const std::string& name, std::function<void(Event*)> function);
    virtual bool init(const std::string& name, std::function<void(Event*)> function);
    const std::string& name() const { return _name; }

private:
    friend class EventDispatcher;
    std::string _name;
    std::function<void(Event*)> _function;
};

}  // namespace engine
