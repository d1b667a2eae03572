#pragma once

#include "app/parts/thumbnail/ThumbnailBase.h"

namespace talvek::parts {

// The card of a trick. Moved to another place, it blinks there.
class ThumbnailTrick : public ThumbnailBase {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailTrick";
    static constexpr auto KEY_BLINK_ANIMATION = "blink";

    // Finds its marks.
    void setup();
    SceneNode* _other = nullptr;
    SceneNode* _select = nullptr;

    void removeFromParent(bool cleanup = true) override;
    void onEnter() override;

private:
    bool _hasMoved = false;
};

}  // namespace talvek::parts
