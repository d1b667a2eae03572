#pragma once

#include <memory>

#include "lib/SerializeableValue.h"
#include "lib/Singleton.h"

namespace talvek {

// Where the game reports what players do in runs and battles. There is no service that would take it, so nothing happens.
class Analytics {
public:
    static Analytics* getInstance() { return s_instance.get(); }
    static void destroyInstance() { s_instance.destroy(); }

    void trackEvent(const char*, SerializeableValue&&) {}
    void trackEvent(const char*, std::unique_ptr<VariantValue>) {}
    void upload() {}

private:
    static inline Singleton<Analytics> s_instance;
};

}  // namespace talvek
