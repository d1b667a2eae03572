/*
 * Fills the confirmation layout with one player's level, name and leader. init chooses the layout
 * and the No and Yes buttons, and has to run before setUser, which writes into the labels of that
 * layout.
 */
#include "app/parts/friend/PopupAddFollow.h"

#include "app/parts/thumbnail/ThumbnailEventCharacter.h"

namespace talvek::parts {

bool PopupAddFollow::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::Two, "ccbi/parts/container/PartsFollowConfirmContainer.ccbi"))
        return false;
    setLocalZOrder(Z_ORDER_TOP);
    setTitle("팔로우");
    setButton(ButtonType::Left, ButtonSprite::No);
    setButton(ButtonType::Right, ButtonSprite::Yes);
    return true;
}

void PopupAddFollow::setUser(const parameter::user::FollowUser* user) {
    if (!ASSERTED(user)) return;
    content()->setLabelText("_userLevelLabel", "Lv.%d", user->level);
    content()->setLabelText("_userNameLabel", user->name);
    auto* const thumbnail = content()->getVariableAs<ThumbnailEventCharacter*>("_partsThumbnailEventCharacter");
    // The leader is optional. The texts are set before this, so a player without one still gets
    // name and level.
    if (!ASSERTED(thumbnail) || !user->leaderProduceCharacter) return;
    thumbnail->setUserCharacter(user->leaderProduceCharacter.get());
    if (SceneNode* const level = thumbnail->getVariable("levelNode")) level->setVisible(true);
}

}  // namespace talvek::parts
