#pragma once

#include "app/parts/button/CommonButton.h"
#include "lib/cc/ControlEventListener.h"

namespace talvek::parts {

// A tab of the friend list.
class TabFriend : public CommonButton {
public:
    static constexpr auto KEY_CLASS_NAME = "TabFriend";
    enum FriendTabType : int { FOLLOW, FOLLOWER, SEARCH_BY_ID, RECOMMENDED };

    void setFriendTabType(FriendTabType type);
    void setTextSpriteFileName(const char* path) { setTextImage(path); }
    // In place of the caption, which is gone from then on.
    void setInfoNode(SceneNode* node);
    // Plays "in" or "out" if that is news.
    void setActive(bool active);
    // A tap also plays its sound.
    void setCallback(ControlEventListener::Handler handler);
    void setTabBtnSwallowTouches(bool swallow);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    bool _isActive = false;
};

}  // namespace talvek::parts
