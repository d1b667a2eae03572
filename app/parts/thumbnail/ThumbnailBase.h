#pragma once

#include "lib/cc/BuilderNode.h"

namespace talvek {
class EventListenerGesture;
}

namespace talvek::parts {

class ThumbnailBaseDelegate {
public:
    enum ThumbnailTapCase : int {
        PRESS,
        // Whatever became of the press. The location is (0, 0).
        RELEASE,
        TAP,
        // Held for a second; no tap follows.
        LONG_TAP
    };
    virtual void thumbnailTapEvent(RefCounted* sender, const Vec2& location, ThumbnailTapCase tapCase) = 0;

protected:
    ~ThumbnailBaseDelegate() = default;
};

// Base of every thumbnail that can be tapped: tells its delegate, mostly the thumbnail itself, what the finger does. What
// lies below, such as a list, gets the same touches.
class ThumbnailBase : public BuilderNode {
public:
    using TapCase = ThumbnailBaseDelegate::ThumbnailTapCase;

    ThumbnailBase();
    ~ThumbnailBase() override;
    void onEnter() override;
    void onExit() override;

    // Whether a touch there, in the world, concerns the thumbnail.
    bool canTouch(const Vec2& location) const;
    bool containsTouchLocation(const Vec2& location) const;

    bool _isTouchEnabled = true;
    // Touches count only inside this node. Scrolling views above the thumbnail need not be told.
    WeakPtr<SceneNode> _touchClipNode;

protected:
    // The node shrinks while it is pressed. `scale` is its usual one.
    static void animatePress(SceneNode* node, float scale, TapCase tapCase);

    ThumbnailBaseDelegate* _delegate = nullptr;

private:
    void press(const Vec2& location);
    void letGo();
    void report(TapCase tapCase, const Vec2& location);
    void tell(TapCase tapCase, const Vec2& location);

    RefPtr<EventListenerGesture> _gestureListener;
    bool _isPressed = false;
};

}  // namespace talvek::parts
