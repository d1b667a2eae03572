#pragma once

#include <cstdint>
#include <ctime>

#include "lib/Names.h"

namespace talvek {

// The current time as the server sees it. Each answer that carries the server's time sets it; in between it advances by
// a clock that the player can't change and that goes on while the phone sleeps. All limits of time ask it.
class UnixTime {
public:
    static UnixTime* getInstance();
    static void destroyInstance();

    void initWithUnixTime(int64_t seconds);
    // The same, and it stays at that second until it is set again: for tests of limits.
    void stopAt(int64_t seconds);
    int64_t getUnixTime() const;
    // Negative once `time` has passed.
    int64_t getRemainingSecondsFrom(int64_t time) const { return time - getUnixTime(); }
    int64_t getElapsedSecondsFrom(int64_t time) const { return getUnixTime() - time; }
    int64_t getSecondsAfter(int64_t seconds) const { return getUnixTime() + seconds; }
    // Both ends are included.
    bool isValidTerm(int64_t start, int64_t end) const;

    // Calendar fields. A human year is the full one, and human months run from 1 to 12; else they are those of `tm`.
    tm getLocalTime(bool humanYearAndMonth) const { return getLocalTime(getUnixTime(), humanYearAndMonth); }
    tm getLocalTime(int64_t time, bool humanYearAndMonth) const;
    tm getGmTime(bool humanYearAndMonth) const { return getGmTime(getUnixTime(), humanYearAndMonth); }
    tm getGmTime(int64_t time, bool humanYearAndMonth) const;
    // The time of UTC fields, which are normalised.
    static int64_t getTimeGm(tm* fields);

private:
    UnixTime();
    int64_t _stamp = 0;
    int64_t _base = 0;
    bool _isStopped = false;
};

}  // namespace talvek
