#pragma once

#include <map>
#include <string>

#include "engine/host/Steps.h"

namespace wander {

// Without a popup, and with its footer in reach.
bool isHomeUsable();

// Presses whatever leads back, until the home rests and can be used.
class WayHome {
public:
    // Once a turn. Fails when that takes too long.
    engine::Steps::Progress advance(engine::Application& application);

private:
    std::string choosePress();

    engine::Steps _press;
    std::map<std::string, int> _tries;
    size_t _lastOffer = 0;
    int _restingLooks = 0, _unrest = 0;
    float _seconds = 0;
};

}  // namespace wander
