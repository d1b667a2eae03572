/*
 * Turns seconds into short texts, rounding down, and points in time into dates through `strftime`.
 */
#include "lib/TimeText.h"

#include "engine/base/Text.h"
#include "lib/UnixTime.h"

namespace talvek {

namespace {

__attribute__((format(strftime, 1, 0))) std::string written(const char* pattern, const tm& date) {
    char text[128];
    // A result that doesn't fit makes `strftime` return 0, and so the text is empty.
    return {text, strftime(text, sizeof text, pattern, &date)};
}

}  // namespace

std::string minutesAndSeconds(int64_t seconds) { return format("%02d:%02d", int(seconds / 60), int(seconds % 60)); }

std::string timeAgo(int64_t seconds) {
    constexpr int64_t MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
    if (seconds >= DAY) return std::to_string(seconds / DAY) + "일 전";
    if (seconds >= HOUR) return std::to_string(seconds / HOUR) + "시간 전";
    return std::to_string(seconds / MINUTE) + "분 전";
}

std::string dateAndTime(const char* pattern, int64_t time) {
    return written(pattern, UnixTime::getInstance()->getLocalTime(time, false));
}

std::string gameDate(const char* pattern, int64_t time) {
    // Moved by the zone's offset and read as UTC, the time gives the game's date whatever the
    // phone's zone.
    return written(pattern, UnixTime::getInstance()->getGmTime(time + GAME_ZONE_SECONDS, false));
}

}  // namespace talvek
