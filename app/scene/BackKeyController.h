#pragma once

#include <memory>
#include <vector>

#include "app/scene/BackKeyRecievable.h"
#include "engine/event/Listeners.h"
#include "lib/Names.h"

namespace talvek {

// Offers the back key to its receivers, the newest first, until one takes it. Then it rests for half a second.
class BackKeyController {
public:
    static constexpr auto KEY_SCHEDULE = "std::string BackKeyController::KEY_SCHEDULE";

    static std::unique_ptr<BackKeyController> create();
    virtual ~BackKeyController();

    void add(BackKeyRecievable* receiver) { _receivers.push_back(receiver); }
    // The newest.
    void pop();
    // Every entry of it.
    void remove(BackKeyRecievable* receiver);
    void setEnabled(bool enabled) { _enabled = enabled; }

private:
    void fire();

    std::vector<BackKeyRecievable*> _receivers;
    RefPtr<KeyListener> _listener;
    bool _enabled = true;
};

}  // namespace talvek
