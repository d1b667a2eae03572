#pragma once

namespace engine {

class Application;

// Hands what has happened to the window to the application: mouse, keys, text, minimising, closing.
void pollWindow(Application& application);

}  // namespace engine
