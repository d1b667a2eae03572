#pragma once

#include <functional>

namespace talvek::scene {

// The chat that lies over the scenes. Its room sets this at launch; until then there is no chat.
struct ChatOverlay {
    // In the running scene, folded or unfolded as it was.
    std::function<void()> show;
    std::function<void()> open;
    std::function<void()> close;
    std::function<bool()> isVisible;
    std::function<void(bool)> setVisible;
    std::function<float()> getContentOffset;
    std::function<void(float)> setContentOffset;
    // Its texts are laid out anew.
    std::function<void()> invalidate;
};

extern ChatOverlay chatOverlay;

}  // namespace talvek::scene
