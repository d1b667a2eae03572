#pragma once

#include <deque>
#include <string>

#include "app/parameter/ChatData.h"
#include "lib/Names.h"
#include "lib/ProgressiveNumber.h"

namespace engine {
class Label;
class SceneNode;
}  // namespace engine

namespace talvek::parts {

// Tells in a bubble beside the folded chat what has come in, one after another: each fades in, stays and fades out. It
// stands still while it isn't updated, and then tells the last few.
class ChatTicker {
public:
    // Lines wait until there is one. The bubble is its child, and takes the size of its text.
    void setLabel(Label* label, SceneNode* bubble);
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

    void clearLabel();
    void advanceContentHeader();
    void updateHeaderText(float seconds);

    Label* _label = nullptr;
    SceneNode* _bubble = nullptr;
    std::deque<Line> _lines;
    State _state = State::Idle;
    int _shownTag = 0;
    ProgressiveNumber<int> _opacity;
    float _holdSeconds = 0;
};

}  // namespace talvek::parts
