#pragma once

#include <functional>
#include <map>

#include "engine/widget/Control.h"
#include "lib/Names.h"

namespace talvek {

// Binds the events of controls to functions. Its end unbinds them all.
class ControlEventListener : public Ref {
public:
    using Handler = std::function<void(Control* control, Control::EventType event)>;

    ~ControlEventListener() override;

    // A control that has a handler keeps it.
    void add(Control* control, Handler handler, int events = Control::TouchUpInside);
    void add(SceneNode* node, Handler handler, int events = Control::TouchUpInside);
    // Replaces the handler; the events stay those of the first time.
    void set(Control* control, Handler handler, int events = Control::TouchUpInside);
    // The control is paused and hears no touches until something resumes it.
    void remove(SceneNode* node);
    void removeAll();

    // While off, no handler is called. On at first.
    void setEnabled(bool enabled) { _enabled = enabled; }
    bool isEnabled() const { return _enabled; }

private:
    void onControlEvent(Ref* sender, Control::EventType event);
    void unbind(Control* control);

    std::map<Control*, std::pair<RefPtr<Control>, Handler>> _entries;
    bool _enabled = true;
};

}  // namespace talvek
