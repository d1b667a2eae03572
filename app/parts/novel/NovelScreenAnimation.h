#pragma once

#include <functional>

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// Turns a story's screen white or black and back, or shows that time passes.
class NovelScreenAnimation : public BuilderPart {
public:
    // Story scripts name these by number.
    enum AnimationType : int { NONE, WHITE_IN, WHITE_OUT, DARK_IN, DARK_OUT, WAITING };

    bool init() override;
    // Calls back at once when there is nothing to play, as for an "out" without its "in".
    void runAnimation(AnimationType type, std::function<void()> finished);
    void clear();

private:
    void load(const char* name);
    void play(const char* timeline, bool isLast, std::function<void()> finished);

    BuilderNode* _effect = nullptr;
    AnimationType _lastType = NONE;
};

}  // namespace talvek::parts
