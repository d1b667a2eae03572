#pragma once

#include <string>

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek {

// Where a third advertising kit would hear of the player. There is none yet, so nothing happens.
class Fox {
public:
    static void init(int /*appId*/, const char* /*key*/, const char* /*salt*/) {}
    static void trackInstall() {}
    static void trackSession() {}
    static void trackEvent(unsigned /*event*/, const char* /*name*/) {}
    static void trackPurchase(unsigned /*event*/, const char* /*productId*/, double /*price*/) {}
    static void setUserInfo(const VariantValue& /*information*/) {}

    inline static std::string _buid;
};

}  // namespace talvek
