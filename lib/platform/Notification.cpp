#include "lib/platform/Notification.h"

#include <algorithm>
#include <ctime>

#include "engine/file/UserDefaults.h"
#include "lib/platform/Platform.h"

namespace talvek {

namespace {

constexpr int MAX_COUNT = 3;
constexpr int ID_WITHOUT_NAME = -1;

}  // namespace

void Notification::enabled(bool on) {
    UserDefaults::getInstance()->setBoolForKey(KEY_ENABLED, on);
    Remote::setTag("Enabled", on ? "1" : "0");
    Remote::pushEnabled(on);
    if (!on) Local::cancelAll();
}

bool Notification::isDeviceEnabled() { return Platform::call("isPushEnabled", "()Z").number; }

void Notification::Local::addScheduleWithCount(const std::string& message, int64_t fireTime, int id, int count) {
    if (!UserDefaults::getInstance()->getBoolForKey(KEY_ENABLED, true) || !isDeviceEnabled()) return;
    if (count != SPECIAL_COUNT) count = std::min(count, MAX_COUNT);
    const int delay = static_cast<int>(fireTime - std::time(nullptr));
    Platform::call("addSchedule", "(Ljava/lang/String;III)V", {message, delay, id, count});
}

void Notification::Local::addSchedule(const std::string& message, int64_t fireTime, int id, bool special) {
    addScheduleWithCount(message, fireTime, id, special ? SPECIAL_COUNT : 1);
}

void Notification::Local::addScheduleAfter(const std::string& message, int seconds) {
    addSchedule(message, std::time(nullptr) + seconds, ID_WITHOUT_NAME, false);
}

void Notification::Local::cancelSchedule(int id, int count) {
    Platform::call("cancelSchedule", "(II)V", {id, std::min(count, MAX_COUNT)});
}

void Notification::Local::cancelAll() { Platform::call("cancelAllSchedule", "()V"); }

}  // namespace talvek
