#pragma once

#include <functional>

namespace talvek::parts {

// What parts ask about the lessons that a new player is in. The tutorials' own room sets this at launch; until then
// there are none.
struct Tutorials {
    std::function<bool()> isSomethingRunning;
    // Of the runes: some of its popups must not be left by the back key.
    std::function<bool()> isRuneRunning;
};

extern Tutorials tutorials;

}  // namespace talvek::parts
