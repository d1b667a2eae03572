#pragma once

#include <memory>
#include <string>

#include "engine/host/Jni.h"
#include "lib/Names.h"

namespace talvek {

class Device;

// The way to the app's Java side. Engine thread, once the game has started.
class Platform {
public:
    static Platform* getInstance();
    virtual ~Platform();

    // Reads the device's record anew.
    void init();
    Device* device() const { return _device.get(); }

    // Calls a static method of the bridge class. One that is missing is reported and gives an empty result. Any thread.
    static Jni::Result call(const char* method, const char* signature, std::initializer_list<Jni::Value> arguments = {});

    // The bridge class, with slashes. The Java side names it before the game starts.
    static std::string _canonicalName;

private:
    Platform();

    static std::unique_ptr<Platform> _instance;
    std::unique_ptr<Device> _device;
};

}  // namespace talvek
