/*
 * Writes how long ago a timestamp was, and in update changes the text only when more seconds have
 * passed. It stays empty for the first minute.
 */
#include "lib/cc/TimestampLabel.h"

#include "lib/TimeText.h"
#include "lib/UnixTime.h"

namespace talvek {

void TimestampLabel::setTimestamp(int64_t seconds) {
    _timestamp = seconds;
    _lastElapsed = NOT_SHOWN;
}

void TimestampLabel::update(float) {
    const int64_t elapsed = UnixTime::getInstance()->getElapsedSecondsFrom(_timestamp);
    if (elapsed <= _lastElapsed) return;
    _lastElapsed = elapsed;
    setString(elapsed < 60 ? "" : timeAgo(elapsed));
}

void TimestampLabel::onEnter() {
    OutlineLabel::onEnter();
    startUpdate();
}

}  // namespace talvek
