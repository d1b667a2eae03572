#pragma once

#include <functional>

#include "app/parameter/user/Rune.h"
#include "app/parts/thumbnail/ThumbnailBase.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parts {

// A rune, or the empty slot that waits for one.
class ThumbnailRune : public ThumbnailBase, public ThumbnailBaseDelegate, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailRune";
    using Rune = parameter::user::Rune;

    ThumbnailRune() { _delegate = this; }
    static ThumbnailRune* createFromCCB();

    void setUserRune(const Rune* rune);
    // Only what all runes of the kind share.
    void setMasterRune(const parameter::master::Rune* rune);
    // The look of the rune shown grows with these.
    void setSubOptionCount(int count);
    void setPlusCount(int count);
    // An empty slot, by default the one where the rune was.
    void reset(int slot = -1);
    const Rune* getUserRune() const { return _userRune; }
    int getPosition() const { return _position; }

    void setVisibleEmptyRune(bool empty);
    void setVisibleRuneParts(bool visible);
    void setVisibleSelect(bool visible);
    void setVisibleCheck(bool visible);
    void setVisibleStars(bool visible);

    // Told every case.
    std::function<void(ThumbnailRune* thumbnail, TapCase tapCase)> _tapEventCallback;
    // While false, nothing but the sound answers a touch.
    bool _isTapEnabled = true;
    void thumbnailTapEvent(RefCounted* sender, const Vec2& location, TapCase tapCase) override;

    // Plays over the thumbnail how its enhancement went.
    void enhance(bool success, std::function<void()> callback);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void onEnter() override;

private:
    const Rune* _userRune = nullptr;
    int _position = -1;
    float _defaultScale = 1;
};

}  // namespace talvek::parts
