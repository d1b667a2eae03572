#pragma once

#include <functional>

#include "engine/host/Application.h"
#include "lib/Names.h"

namespace talvek {

// The running game: brings all services up in their order, and tells them when the player leaves and returns.
class GameApplication : public Application {
public:
    bool didFinishLaunching() override;
    void didEnterBackground() override;
    void willEnterForeground() override;

    // To the title: at once at the launch, else through a fade.
    static void startFirstScene(bool launching);

    // For measuring: told after each step of the launch.
    static std::function<void(const char* name)> onLaunchStep;
};

}  // namespace talvek
