/*
 * Adds a caption, an active state and a tap sound to a common button. The button's own sound is
 * silenced on loading, because the function set by setCallback plays one itself.
 */
#include "app/parts/common/TabFriend.h"

#include "lib/Audio.h"

namespace talvek::parts {

void TabFriend::onNodeLoaded(SceneNode* node, NodeLoader* loader) {
    CommonButton::onNodeLoaded(node, loader);
    if (getButton()) getButton()->soundKind = ControlButton::SILENT;
}

void TabFriend::setFriendTabType(FriendTabType type) {
    // In the order of FriendTabType: SEARCH_BY_ID is 2 and gives "friend_text_btn_p_id_search".
    constexpr const char* NAMES[] = {"follow", "follower", "id_search", "id_recommend"};
    const bool isKnown = size_t(type) < std::size(NAMES);
    const std::string name = isKnown ? std::string("friend_text_btn_p_") + NAMES[type] : "";
    setSpriteTexture("_spriteText", "2d/common/09_text/btn/" + name + ".png");
}

void TabFriend::setInfoNode(SceneNode* node) {
    if (SceneNode* const caption = getVariable("_spriteText")) caption->removeFromParent();
    if (SceneNode* const holder = getVariable("_nodeBtnParent")) holder->addChild(node);
}

// A new tab counts as inactive, so a first call with false plays nothing, and repeated calls do
// not restart the animation.
void TabFriend::setActive(bool active) {
    if (active == _isActive) return;
    _isActive = active;
    runAnimation(active ? "in" : "out");
}

void TabFriend::setCallback(ControlEventListener::Handler handler) {
    // The button is looked up at the tap; the handler is kept inside the function.
    setTapCallback([this, handler = std::move(handler)] {
        Audio::getInstance()->playSE("se_1009");
        call(handler, getButton(), Control::TouchUpInside);
    });
}

void TabFriend::setTabBtnSwallowTouches(bool swallow) {
    if (getButton()) getButton()->touchListener()->setSwallowTouches(swallow);
}

}  // namespace talvek::parts
