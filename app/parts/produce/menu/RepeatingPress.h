#pragma once

#include <functional>
#include <string>

#include "engine/action/Action.h"
#include "lib/Names.h"

namespace engine {
class Control;
class SceneNode;
}  // namespace engine

namespace talvek::parts {

// Makes a button take one step when it is tapped, and step after step while it is held. It belongs to the node that shows
// the button, and keeps its time by that node's actions.
class RepeatingPress {
public:
    // False when no step could be taken, which ends the repeating.
    std::function<bool()> step;
    std::function<void()> onRepeatStart, onRepeatEnd;
    // While true, a press that doesn't repeat yet does nothing. Each press begins by clearing it.
    bool* isCancelled = nullptr;

    // What lies below the button gets its touches too.
    void bind(SceneNode* owner, SceneNode* button);

private:
    void press();
    void release();
    void stepAfter(float seconds);
    void repeat();

    SceneNode* _owner = nullptr;
    Control* _button = nullptr;
    RefPtr<Action> _wait;
    int _stepCount = 0;
    bool _isRepeating = false;
};

// The pictures of the two buttons that step.
std::string plusImage(bool enabled);
std::string minusImage(bool enabled);

}  // namespace talvek::parts
