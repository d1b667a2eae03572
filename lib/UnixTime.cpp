#include "lib/UnixTime.h"

#include <mutex>

namespace talvek {

namespace {

constexpr int64_t NANOSECONDS = 1000000000;

// The master tables are built on a worker, which may be the first to ask for the time.
std::mutex instanceMutex;
UnixTime* instance = nullptr;
// An answer may set the time while that worker asks for it. Not the same one: making the instance sets the time.
std::mutex timeMutex;

int64_t steadyNow() {
    timespec now;
    clock_gettime(CLOCK_BOOTTIME, &now);
    return int64_t(now.tv_sec) * NANOSECONDS + now.tv_nsec;
}

tm withHumanYearAndMonth(tm fields, bool human) {
    if (human) {
        fields.tm_year += 1900;
        fields.tm_mon += 1;
    }
    return fields;
}

}  // namespace

UnixTime::UnixTime() { initWithUnixTime(std::time(nullptr)); }

UnixTime* UnixTime::getInstance() {
    const std::lock_guard lock(instanceMutex);
    if (!instance) instance = new UnixTime;
    return instance;
}

void UnixTime::destroyInstance() {
    const std::lock_guard lock(instanceMutex);
    delete instance;
    instance = nullptr;
}

void UnixTime::initWithUnixTime(int64_t seconds) {
    const std::lock_guard lock(timeMutex);
    _base = seconds;
    _stamp = steadyNow();
    _isStopped = false;
}

void UnixTime::stopAt(int64_t seconds) {
    const std::lock_guard lock(timeMutex);
    _base = seconds;
    _isStopped = true;
}

int64_t UnixTime::getUnixTime() const {
    const std::lock_guard lock(timeMutex);
    return _isStopped ? _base : _base + (steadyNow() - _stamp) / NANOSECONDS;
}

bool UnixTime::isValidTerm(int64_t start, int64_t end) const {
    const int64_t now = getUnixTime();
    return start <= now && now <= end;
}

tm UnixTime::getLocalTime(int64_t time, bool humanYearAndMonth) const {
    const time_t seconds = time;
    tm fields{};
    localtime_r(&seconds, &fields);
    return withHumanYearAndMonth(fields, humanYearAndMonth);
}

tm UnixTime::getGmTime(int64_t time, bool humanYearAndMonth) const {
    const time_t seconds = time;
    tm fields{};
    gmtime_r(&seconds, &fields);
    return withHumanYearAndMonth(fields, humanYearAndMonth);
}

int64_t UnixTime::getTimeGm(tm* fields) { return timegm(fields); }

}  // namespace talvek
