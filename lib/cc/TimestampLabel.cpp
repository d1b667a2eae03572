#include "lib/cc/TimestampLabel.h"

#include "engine/base/Text.h"
#include "lib/UnixTime.h"

namespace talvek {

namespace {

std::string elapsedText(int64_t seconds) {
    const int64_t minutes = seconds / 60, hours = minutes / 60, days = hours / 24;
    if (days >= 1) return format("%lld일 전", static_cast<long long>(days));
    if (hours >= 1) return format("%d시간 전", int(hours));
    if (minutes >= 1) return format("%d분 전", int(minutes));
    return "";
}

}  // namespace

void TimestampLabel::setTimestamp(int64_t seconds) {
    _timestamp = seconds;
    _lastElapsed = NOT_SHOWN;
}

void TimestampLabel::update(float) {
    const int64_t elapsed = UnixTime::getInstance()->getElapsedSecondsFrom(_timestamp);
    if (elapsed <= _lastElapsed) return;
    _lastElapsed = elapsed;
    setString(elapsedText(elapsed));
}

void TimestampLabel::onEnter() {
    OutlineLabel::onEnter();
    startUpdate();
}

}  // namespace talvek
