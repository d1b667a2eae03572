#pragma once

#include <cstdint>
#include <limits>

#include "lib/cc/OutlineLabel.h"

namespace talvek {

// Says how long ago something happened on the server, and keeps up with time.
class TimestampLabel : public OutlineLabel {
public:
    static constexpr auto KEY_CLASS_NAME = "TimestampLabel";
    // Unix seconds.
    void setTimestamp(int64_t seconds);

    void update(float seconds) override;
    void onEnter() override;

private:
    static constexpr int64_t NOT_SHOWN = std::numeric_limits<int64_t>::min();

    int64_t _timestamp = 0;
    // What the text stands for.
    int64_t _lastElapsed = NOT_SHOWN;
};
using TimestampLabelLoader = LoaderFor<TimestampLabel, LabelLoader>;

}  // namespace talvek
