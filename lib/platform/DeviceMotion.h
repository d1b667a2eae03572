#pragma once

#include <mutex>

#include "engine/base/Math.h"
#include "lib/Names.h"

namespace talvek {

// How the device is held, by its rotation sensor. Unturned until the first value.
class DeviceMotion {
public:
    static DeviceMotion* getInstance();
    static void destroyInstance();
    virtual ~DeviceMotion();

    void start();
    void stop();

    // In the sensor's axes. Any thread.
    void setQuat(const Quaternion& rotation);
    // In the game's.
    Quaternion getQuat() const;

private:
    mutable std::mutex _mutex;
    Quaternion _rotation;
};

}  // namespace talvek
