/*
 * Checks how durations, ages and dates are worded. The date tests change the TZ variable of the
 * whole process, so tzset() has to follow each change, and the former zone is put back at the end.
 */
#include "lib/TimeText.h"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace talvek;

TEST(TimeText, SaysHowLong) {
    // Minutes do not turn into hours: 6000 seconds stay 100 minutes.
    const std::pair<int64_t, const char*> lengths[] = {{0, "00:00"}, {65, "01:05"}, {6000, "100:00"}};
    for (const auto& [seconds, text] : lengths) EXPECT_EQ(minutesAndSeconds(seconds), text);
    const std::pair<int64_t, const char*> ages[] = {
        {59, "0분 전"}, {3599, "59분 전"}, {3600, "1시간 전"}, {86399, "23시간 전"}, {90000, "1일 전"}};
    for (const auto& [seconds, text] : ages) EXPECT_EQ(timeAgo(seconds), text);
}

TEST(TimeText, DatesAreThoseOfThePhonesZone) {
    const char* const zone = std::getenv("TZ");
    // Copied at once, because setenv may invalidate the text that getenv returned.
    const std::string before = zone ? zone : "";
    setenv("TZ", "KST-9", 1);
    tzset();
    // 20:05:09 on the 6th in Greenwich.
    constexpr int64_t TIME = 1772827509;
    EXPECT_EQ(dateAndTime("%-m/%-d %H:%M까지", TIME), "3/7 05:05까지");
    EXPECT_EQ(dateAndTime("%Y/%m/%d  %H:%M:%S", TIME), "2026/03/07  05:05:09");
    EXPECT_EQ(dateAndTime("신청일:%Y/%_m/%_d", TIME), "신청일:2026/ 3/ 7");

    // Midnight of the 1st of March in the game, wherever the phone is.
    for (const char* const place : {"KST-9", "PST8", "NZST-12"}) {
        // The moment is 15:00 on 28 February in Greenwich, which "PST8" would show as that day's
        // 07:00.
        setenv("TZ", place, 1);
        tzset();
        EXPECT_EQ(gameDate("%Y년%-m월%-d일", 1772290800), "2026년3월1일") << place;
    }
    zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
    tzset();
}
