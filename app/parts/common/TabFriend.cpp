#include "app/parts/common/TabFriend.h"

#include "lib/Audio.h"

namespace talvek::parts {

void TabFriend::onNodeLoaded(SceneNode* node, NodeLoader* loader) {
    CommonButton::onNodeLoaded(node, loader);
    if (getButton()) getButton()->soundKind = ControlButton::SILENT;
}

void TabFriend::setFriendTabType(FriendTabType type) {
    constexpr const char* NAMES[] = {"follow", "follower", "id_search", "id_recommend"};
    setSpriteTexture("_spriteText", "2d/common/09_text/btn/friend_text_btn_p_%s.png", NAMES[type]);
}

void TabFriend::setInfoNode(SceneNode* node) {
    if (SceneNode* const caption = getVariable("_spriteText")) caption->removeFromParent();
    if (SceneNode* const holder = getVariable("_nodeBtnParent")) holder->addChild(node);
}

void TabFriend::setActive(bool active) {
    if (active == _isActive) return;
    _isActive = active;
    runAnimation(active ? "in" : "out");
}

void TabFriend::setCallback(ControlEventListener::Handler handler) {
    if (!getButton()) return;
    _eventListener.set(getButton(), [handler = std::move(handler)](Control* control, Control::EventType event) {
        Audio::getInstance()->playSE("se_1009");
        call(handler, control, event);
    });
}

void TabFriend::setTabBtnSwallowTouches(bool swallow) {
    if (getButton()) getButton()->touchListener()->setSwallowTouches(swallow);
}

}  // namespace talvek::parts
