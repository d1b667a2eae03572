#include "lib/platform/Device.h"

#include "lib/platform/Platform.h"

namespace talvek {

namespace {

std::string text(const char* method) { return Platform::call(method, "()Ljava/lang/String;").text; }

}  // namespace

Device::Device()
    : _appVersion(text("getAppVersion")),
      _appVersionCode(std::to_string(Platform::call("getAppVersionCode", "()I").number)),
      _osVersion(text("getOsVersion")),
      _deviceName(text("getDeviceName")) {}

int64_t Device::getFreeDiskSpace() const { return Platform::call("getFreeDiskSpace", "()J").number; }
bool Device::hasExternalStorage() const { return Platform::call("existsExternalStorage", "()Z").number; }

void Device::setKeepScreenEnabled(bool enabled) { Platform::call("setKeepScreenEnabled", "(Z)V", {enabled}); }
void Device::copyText(const std::string& text) const { Platform::call("copyText", "(Ljava/lang/String;)V", {text}); }
void Device::clearWebCache() { Platform::call("clearWebCache", "()V"); }
void Device::setLogUserId(int64_t userId) { Platform::call("userLogUserId", "(Ljava/lang/String;)V", {std::to_string(userId)}); }
void Device::openSetting() { Platform::call("openSetting", "()V"); }
void Device::appFinish() { Platform::call("appFinish", "()V"); }

}  // namespace talvek
