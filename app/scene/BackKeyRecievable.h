#pragma once

namespace talvek {

// Whatever reacts to the device's back key: scenes, popups, the chat. `scene::Manager` keeps the stack of them.
class BackKeyRecievable {
public:
    virtual ~BackKeyRecievable() = default;
    // True keeps the key from those below.
    virtual bool onBackKeyEventRecieved() = 0;
    // Called at the receiver's end, from its own destructor: it leaves the stack.
    virtual void onBackKeyListenerDestroy() = 0;
};

}  // namespace talvek
