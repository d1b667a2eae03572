#pragma once

#include <cstdint>
#include <string>

namespace talvek {

// The device and the installed app: what they are, read once, and what the system does for the game.
// `Platform::getInstance()->device()` has the one object.
class Device {
public:
    Device();

    const std::string& getAppVersion() const { return _appVersion; }
    const std::string& getAppVersionCode() const { return _appVersionCode; }
    const std::string& getOsVersion() const { return _osVersion; }
    const std::string& getDeviceName() const { return _deviceName; }

    // Bytes.
    int64_t getFreeDiskSpace() const;
    bool hasExternalStorage() const;

    void setKeepScreenEnabled(bool enabled);
    // To the clipboard.
    void copyText(const std::string& text) const;
    void clearWebCache();
    // Nothing to do on this platform.
    void clearUserDefault() {}
    // The Java side's logs name this player from now on.
    void setLogUserId(int64_t userId);
    // The system's page with the app's settings.
    void openSetting();
    // Ends the application.
    void appFinish();

private:
    std::string _appVersion, _appVersionCode, _osVersion, _deviceName;
};

}  // namespace talvek
