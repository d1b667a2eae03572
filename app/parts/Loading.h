#pragma once

namespace talvek::parts {

// Tells the player to wait, over the running scene, and keeps all touches from it. There is at most one.
class Loading {
public:
    static void show();
    static void remove();
    static bool isShown();
};

}  // namespace talvek::parts
