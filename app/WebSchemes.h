#pragma once

namespace talvek {

// Lets the game's own web pages act in the game: "app" addresses open popups and scenes or ask for data, "api" addresses
// send requests to the server and hand the answer to the page. Once, at launch.
void declare_custom_scheme();

// Loads the game's shaders anew after the GL context was lost. Once, at launch.
void declare_custom_shader();

}  // namespace talvek
