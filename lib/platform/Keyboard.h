#pragma once

#include <functional>
#include <string>

#include "engine/base/RefCounted.h"
#include "lib/Names.h"

namespace engine {
class TouchListener;
}

namespace talvek {

// Asks the player for a line of text with the system's own input. A screen keeps one, sets it up and opens it; the answer
// comes in a later turn, to the keyboard opened last.
class Keyboard {
public:
    enum InputMode { Numeric = 2, FreeText = 6 };

    Keyboard();
    Keyboard(const Keyboard&) = delete;
    Keyboard& operator=(const Keyboard&) = delete;
    ~Keyboard();

    std::function<void(const std::string& text)> onDone;
    std::function<void()> onCancel;

    int inputMode = FreeText;
    // Passed on to the Java side.
    int inputFlag = 0;
    int returnType = 4;
    // The hint.
    std::string text;
    // Characters; 0 is no limit.
    int maxLength = 0;

    void open();
    void close();
    // Keeps every touch from the game until the answer.
    void setTouchGuardEnabled(bool enabled);

    // The answers.
    void doneCallback(const std::string& text);
    void cancelCallback();

private:
    RefPtr<TouchListener> _touchGuard;
};

}  // namespace talvek
