#pragma once

#include <functional>
#include <string>

// While a popup or a story's text box is shown, no enabled button that is drawn before it may take a touch, nor keep a finger
// that was there first. Looks for such buttons in each frame, and tells of each once. The game notices nothing of it.
void watchCoveredButtons(std::function<void(const std::string& text)> onFound);
