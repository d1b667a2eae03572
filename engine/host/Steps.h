#pragma once

#include <deque>
#include <functional>
#include <string>

namespace engine {

class Application;

// What a run does by itself, in order. Points are design points, y up; scripts of the Java side stand in `Script.java`.
//
//   frames N                   N turns pass
//   scene NAME                 turns pass until this scene runs; after 60 s the run fails and leaves "stuck.png"
//   see NAME                   turns pass until a node of this name is shown; else as above
//   press NAME                 sees it, then taps the middle of it; layouts name their nodes
//   tap X Y                    began, two turns later ended
//   drag X Y X2 Y2 N           began, N moves, ended
//   down F X Y, move F X Y, up F X Y    the same by hand, for finger F
//   back, type TEXT            the back key; typed text
//   shot FILE, log FILE        the next frame as PNG; the journal so far
//   away, return, context      to the background and back; a lost GL context
//   java LINE                  a script for the Java side
//   quit
class Steps {
public:
    enum class Progress { Done, NeedsTurn, Failed };
    // Asked again after each turn that it needs.
    using Action = std::function<Progress(Application&)>;

    // "STEP; STEP", or "@FILE" with a step a line. False, with a word on standard error, for a step that makes no sense.
    bool read(const std::string& text);

    // Does what is due before the next turn.
    void advance(Application& application);
    bool isDone() const { return _actions.empty(); }
    bool hasFailed() const { return _failed; }

private:
    std::deque<Action> _actions;
    bool _failed = false;
};

}  // namespace engine
