#pragma once

#include <functional>
#include <string>

#include "engine/text/Label.h"
#include "lib/Names.h"

namespace talvek::parts {

// Makes a number in a label run to its new value. It belongs to whoever shows the label.
class AnimationTurnNumber {
public:
    static constexpr auto KEY_ANIMATION = "AnimationTurnNumber::KEY_ANIMATION";

    explicit AnimationTurnNumber(Label* label) : _label(label) {}
    ~AnimationTurnNumber();
    AnimationTurnNumber(const AnimationTurnNumber&) = delete;
    AnimationTurnNumber& operator=(const AnimationTurnNumber&) = delete;

    // Before the number, as "+".
    std::string _prefix;
    std::function<void()> _finishCallback;
    void start(int from, int to, float duration);
    // Shows the end at once.
    void finish();

private:
    void show(int value);

    RefPtr<Label> _label;
    int _target = 0;
};

}  // namespace talvek::parts
