/*
 * Checks the clock that runs on from a time given by the server, and its calendar conversions. The
 * clock is a singleton, so each test destroys it to leave no server time behind.
 */
#include "lib/UnixTime.h"

#include <gtest/gtest.h>

using namespace talvek;

TEST(UnixTime, CountsFromTheServersTime) {
    UnixTime* const clock = UnixTime::getInstance();
    clock->initWithUnixTime(1000000);
    const int64_t now = clock->getUnixTime();
    EXPECT_NEAR(now, 1000000, 2);
    EXPECT_TRUE(clock->isValidTerm(now - 10, now + 10));
    EXPECT_FALSE(clock->isValidTerm(now + 10, now + 20));
    UnixTime::destroyInstance();
}

TEST(UnixTime, CalendarFieldsReachBeyond2038) {
    const UnixTime* const clock = UnixTime::getInstance();
    constexpr int64_t NEW_YEAR_2040 = 2208988800;
    // With true the year is the full one and months count from 1; with false the fields are those
    // of the C library, 1900 + 140, which getTimeGm() takes back.
    tm fields = clock->getGmTime(NEW_YEAR_2040, true);
    EXPECT_EQ(fields.tm_year, 2040);
    EXPECT_EQ(fields.tm_mon, 1);
    fields = clock->getGmTime(NEW_YEAR_2040, false);
    EXPECT_EQ(fields.tm_year, 140);
    EXPECT_EQ(UnixTime::getTimeGm(&fields), NEW_YEAR_2040);
    UnixTime::destroyInstance();
}
