#pragma once

#include "lib/SerializeableValue.h"

namespace talvek {

// Where the game reports what players do in runs and battles. There is no service that would take it, so nothing happens.
class Analytics {
public:
    static Analytics* getInstance() {
        static Analytics analytics;
        return &analytics;
    }
    void trackEvent(const char*, SerializeableValue&&) {}
};

}  // namespace talvek
