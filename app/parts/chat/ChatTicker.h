#pragma once

#include <deque>
#include <string>

#include "app/parameter/ChatData.h"
#include "lib/Names.h"
#include "lib/ProgressiveNumber.h"

namespace engine {
class Label;
}

namespace talvek::parts {

// Tells on the folded chat what has come in, line by line: each fades in, stays and fades out.
class ChatTicker {
public:
    // Lines wait until there is one.
    void setLabel(Label* label);
    void push(const parameter::ChatData& item);
    void clearTag(parameter::ChatTag tag);
    void clearContentHeader();
    void update(float seconds);

private:
    enum class State { Idle, FadingIn, Holding, FadingOut };
    struct Line {
        int tag;
        std::string text;
    };

    void advanceContentHeader();
    void updateHeaderText(float seconds);

    Label* _label = nullptr;
    std::deque<Line> _lines;
    State _state = State::Idle;
    ProgressiveNumber<int> _opacity;
    float _holdSeconds = 0;
};

}  // namespace talvek::parts
