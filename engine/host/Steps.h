#pragma once

#include <deque>
#include <functional>
#include <string>

namespace engine {

class Application;

// What a run does by itself, in order. Points are design points, y up. What only a tour can do (players, other tours,
// restarts) stands in `tests/play/tours/README.md`, scripts of the Java side in `Script.java`.
//
// A THING is something that is shown:
//   _okButton, PopupGift       by its name in a layout, its class, or the name of a scene; of several the one on top
//   CellGift 2                 the second of them, in rows from the top left
//   CellGift "코인"            the one that holds a label with this in its text
//   "코인"                     such a label itself
//   CellGift 2/_okButton       one inside another
//
//   see THING, gone THING      turns pass until it is shown, or no longer
//   scene NAME                 turns pass until this scene runs
//   press THING                waits until it rests in reach, and taps its middle; a button until it takes the touch
//   tap THING, tap X Y         the same whatever takes the touch: began, two turns later ended
//   hold THING, hold X Y       the same for a second and a half
//   press A, B until THING     again and again the first of these that is in reach; they may be points, too
//   press A if THING, B ...    the same, but A only while that is shown
//   patience SECONDS           how much of the game's time the later steps may wait, 120 at first. Then the run fails,
//                              tells what it saw instead, and leaves "stuck.png"
//   look                       tells what is shown now, by the names that steps can use
//   wait SECONDS, frames N     the game's time passes
//   drag X Y X2 Y2 N           began, N moves, ended
//   down F X Y, move F X Y, up F X Y    the same by hand, for finger F
//   taps X Y X2 Y2             two whole taps between two frames
//   back, type TEXT            the back key; typed text
//   shot FILE, log FILE        the next frame as PNG (".png" may be left out); the journal so far
//   logged TEXT                turns pass until the journal has a line with this in it
//   away, return, context      to the background and back; a lost GL context
//   java LINE                  a script for the Java side
//   server ORDER               an order for the server that `--control` names
//   quit, kill                 the end, with and without time to save
class Steps {
public:
    enum class Progress { Done, NeedsTurn, Failed };
    // Asked again after each turn that it needs.
    using Action = std::function<Progress(Application&)>;

    // Makes a step from the words behind its name and the server's address; empty if they make no sense.
    using Reader = std::function<Action(const std::string& text, const std::string& controlUrl)>;
    // A kind of step that needs to know the game.
    static void teach(const std::string& name, Reader reader);

    // Before `read`: where orders are posted.
    void setControlUrl(const std::string& url) { _controlUrl = url; }
    // "STEP; STEP", or "@FILE" with a step a line and comments behind "#". False, with a word on standard error, for a step
    // that makes no sense.
    bool read(const std::string& text);

    // Does what is due before the next turn. None follows one that has failed.
    void advance(Application& application);
    bool isDone() const { return _actions.empty(); }
    bool hasFailed() const { return _failed; }

private:
    std::deque<Action> _actions;
    std::string _controlUrl;
    bool _failed = false;
};

}  // namespace engine
