#pragma once

#include <functional>

#include "app/parts/popup/PopupLevelup.h"

namespace talvek::parts {

// Celebrates round the popup that tells of the player's new level, and goes with it.
class AnimationPlayerRankUp : public BuilderPart {
public:
    // `endCallback` is called when the player has closed it.
    static AnimationPlayerRankUp* create(PopupLevelup* popup, std::function<void()> endCallback);
    using BuilderPart::init;
    bool init(PopupLevelup* popup, std::function<void()> endCallback);
    void onEnter() override;

private:
    PopupLevelup* _popup = nullptr;
};

}  // namespace talvek::parts
