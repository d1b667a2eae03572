#pragma once

#include <string>

namespace talvek {

// The id by which advertisers know the device.
class AdvertisingIdentifier {
public:
    static AdvertisingIdentifier* getInstance();
    static void destroyInstance();

    // Whether the player allows tracking.
    bool isEnabled() const;
    // Empty when there is none.
    std::string getUUID() const;
};

}  // namespace talvek
