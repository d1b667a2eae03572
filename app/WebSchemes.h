#pragma once

#include <functional>

namespace talvek {

// Lets the game's own web pages act in the game: "app" addresses open popups and scenes or ask for data, "api" addresses
// send requests to the server and hand the answer to the page. Once, at launch.
void declare_custom_scheme();

// Loads the game's shaders anew after the GL context was lost. Once, at launch.
void declare_custom_shader();

// What pages can open in rooms that set this at launch.
struct WebActions {
    std::function<void(int basicMissionGroupId, std::function<void()> onClosed)> openMissionList;
};

extern WebActions webActions;

}  // namespace talvek
