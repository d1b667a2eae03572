#pragma once

#include <functional>

#include "app/parts/popup/base/PopupBase.h"

namespace talvek::parts {

// Celebrates round the popup that tells of the player's new level, and goes with it.
class AnimationPlayerRankUp : public BuilderPart {
public:
    // `start` begins what the popup itself plays. `endCallback` is called when the player has closed it.
    static AnimationPlayerRankUp* create(PopupBase* popup, std::function<void()> start, std::function<void()> endCallback);
    using BuilderPart::init;
    bool init(PopupBase* popup, std::function<void()> start, std::function<void()> endCallback);
    void onEnter() override;

private:
    std::function<void()> _start;
};

}  // namespace talvek::parts
