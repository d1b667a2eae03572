#pragma once

#include <deque>
#include <optional>
#include <string>

#include "engine/base/Color.h"
#include "lib/Names.h"

namespace talvek::parts {

// Lets a fighter's tags out one at a time, each a row above the one before, so that all can be read.
class TagEmitter {
public:
    struct Data {
        bool positive;
        std::string text;
        Color3B color;
    };
    struct Due {
        Data tag;
        int row;
    };

    void push(Data tag) { _queue.push_back(std::move(tag)); }
    // The tag whose time has come, if any.
    std::optional<Due> update(float seconds);
    // The next one comes at once, in the lowest row.
    void reset();
    // Those that wait are dropped too.
    void clear();

private:
    std::deque<Data> _queue;
    float _emitTimer = 0, _stackTimer = 0;
    int _row = 0;
};

}  // namespace talvek::parts
