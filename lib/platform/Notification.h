#pragma once

#include <cstdint>
#include <string>

namespace talvek {

// Notices that the system shows while the game is closed. None are scheduled while the player has them switched off, in
// the game's options or in the system's.
class Notification {
public:
    // The switch in the options; on at first. Off, it also cancels what is scheduled.
    static void enabled(bool on);
    // Where the user defaults keep it.
    static constexpr auto KEY_ENABLED = "Notification::ENABLED";
    // Whether the system lets the app notify.
    static bool isDeviceEnabled();

    // Scheduled on the device. The count tells how many notices of an id there are to be, at most 3.
    class Local {
    public:
        static constexpr int SPECIAL_COUNT = 0xFFFFFF;

        // At a time of the device's clock, in Unix seconds.
        static void addScheduleWithCount(const std::string& message, int64_t fireTime, int id, int count);
        static void addSchedule(const std::string& message, int64_t fireTime, int id, bool special);
        static void addScheduleAfter(const std::string& message, int seconds);
        static void cancelSchedule(int id, int count);
        static void cancelAll();
    };

    // Sent by a server. This platform has no such service, so nothing happens.
    class Remote {
    public:
        static void pushEnabled(bool) {}
        static void initialize(const std::string&, const std::string&, const std::string&) {}
        static void requestDeviceToken() {}
        static void setTag(const std::string&, const std::string&) {}
        static void trackEvent(const std::string&) {}
    };
};

}  // namespace talvek
