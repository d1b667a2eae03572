#pragma once

#include <functional>

#include "app/scene/BackKeyRecievable.h"
#include "engine/layout/NodeLoadedListener.h"
#include "engine/widget/Control.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A button that the device's back key presses too, as long as it shows. During a tutorial the key does nothing.
class BackKeyButton : public BuilderNode, public BackKeyRecievable, public NodeLoadedListener {
public:
    ~BackKeyButton() override;
    bool init() override;

    bool onBackKeyEventRecieved() override;
    void onBackKeyListenerDestroy() override;

protected:
    // The member that is pressed.
    void bind(const char* control, std::function<void()> handler);
    Control* control() const { return _control; }

private:
    RefPtr<Control> _control;
};

}  // namespace talvek::parts
