#include "app/AppData.h"
#include "app/api/friend/ApiFollow.h"
#include "app/api/user/ApiUserData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ControlButton.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/friend/PopupAddFollow.h"
#include "app/parts/friend/PopupReleaseFollow.h"
#include "app/parts/guild/GuildUtil.h"
#include "app/parts/profile/PopupUserData.h"
#include "engine/base/Text.h"
#include "engine/widget/TableView.h"
#include "lib/Korean.h"
#include "lib/cc/Members.h"

// What the player does in a profile: follow, block, invite, rename.

namespace talvek::parts {

namespace {

constexpr float ROOM_FOR_INVITATION = 20;

}  // namespace

void PopupUserData::setRelationState() {
    if (!ASSERTED(_state == State::USER_DATA)) return;
    setFollowState();
    setBlockState();
}

void PopupUserData::setFollowState() {
    const bool isFollowed = player().findFollowUser(_userId);
    const char* const badge = !isFollowed ? "icon_follower" : _user->ff ? "badge_friend" : "badge_following";
    content()->setSpriteTexture("_followIcon", "2d/userdata/userdata_%s.png", badge);
    content()->getVariable("_followIcon")->getParent()->setVisible(isFollowed || _user->ff);
    content()
        ->getVariableAs<ControlButton*>("_followButton")
        ->setBackground(format("2d/common/01_btn/common_btn_sub_s_%s_w164.png", isFollowed ? "n" : "p"));
    content()->setSpriteTexture("_followTextSprite", "2d/common/09_text/btn/%s.png",
                                isFollowed ? "userdata_text_btn_n_unfollow" : "friend_text_btn_p_follow");
}

void PopupUserData::setBlockState() {
    const bool isBlocked = player().isBlock(_userId);
    content()->setSpriteTexture("_blockTextSprite", "2d/common/09_text/btn/userdata_text_btn_n_%s.png",
                                isBlocked ? "unblock" : "block");
    const SceneNode* const badge = content()->getVariable("_followIcon")->getParent();
    SceneNode* const icon = content()->getVariable("_blockIcon");
    icon->setVisible(isBlocked);
    icon->setPosition(badge->isVisible() ? _blockIconPosition : badge->getPosition());
}

void PopupUserData::openDialog(PopupFrame* dialog) {
    _isActionEnabled = false;
    dialog->setCloseCallback(whileAlive(this, [this] { _isActionEnabled = true; }));
    if (!dialog->getParent()) dialog->open();
}

// --- Following.

void PopupUserData::pressFollow() {
    if (!_isActionEnabled) return;
    player().findFollowUser(_userId) ? openReleaseFollowPopup() : openAddFollowPopup();
}

void PopupUserData::openAddFollowPopup() {
    auto* const popup = make<PopupAddFollow>();
    popup->setUser(_user.get());
    popup->setButtonCallback(ButtonType::Right, whileAlive(this, [this](PopupFrame* question) { follow(question); }));
    openDialog(popup);
}

void PopupUserData::follow(PopupFrame* question) {
    if (player().isMaxFollowUser()) {
        question->close();
        PopupFrame* const message = showPlainMessage("더 이상 팔로우할 수 없습니다.");
        return setCloseButton(message);
    }
    auto* const request = api::AddFollow::create();
    request->_onFailure = [close = question->closer()](auto&&...) { close(); };
    request->request(_userId, whileAlive(this, [this, close = question->closer()] {
                         setRelationState();
                         close();
                     }));
}

void PopupUserData::openReleaseFollowPopup() {
    const auto show = whileAlive(this, [this] { setRelationState(); });
    auto* const popup = PopupReleaseFollow::create();
    popup->setButtonCallback(ButtonType::Right, [show, userId = _userId](PopupFrame* question) {
        api::ReleaseFollow::create()->request(userId, [show, userId, close = question->closer()] {
            player().deleteFollowUser(userId);
            show();
            close();
        });
    });
    openDialog(popup);
}

// --- Blocking, inviting, renaming.

void PopupUserData::pressBlock() {
    if (!_isActionEnabled) return;
    const bool isBlocked = player().isBlock(_userId);
    const auto toggle = whileAlive(this, [this, isBlocked](PopupFrame* question) {
        showPlainMessage(isBlocked ? "해제했습니다." : "블록했습니다.", question->closer());
        isBlocked ? player().removeBlock(_userId) : player().addBlock(_userId);
        setBlockState();
    });
    openDialog(showPlainQuestion(isBlocked ? "블록을 해제합니까?" : "이 유저를 블록 하시겠습니까?", toggle));
}

void PopupUserData::setupInviteButton() {
    const int64_t theirGuildId = _records.guild ? _records.guild->gi : 0;
    const bool mayInvite = _user && player().hasMasterAuthority() && theirGuildId != player().getGuildId();
    showMembers(content(), mayInvite, {"_inviteButtonNode"});
    if (!mayInvite) return;
    SceneNode* const follow = content()->getVariable("_followButtonNode");
    follow->setPositionY(follow->getPosition().y + ROOM_FOR_INVITATION);
    setHandler("_inviteButton", [this] { inviteToGuild(player().getGuildId(), _userId, _user->name); });
}

void PopupUserData::askToRename(const std::string& typed) {
    const std::string name = appData().validateUserName(typed);
    if (name.empty() || name == player().name) return;
    const auto show = whileAlive(this, [this, before = toPlainName(player().name)] {
        showNameAndLevel(player().name, player().state.level);
        if (!_records.guild || _records.guild->n != before) return;
        _records.guild->n = toPlainName(player().name);
        _tableView->reloadData();
    });
    showPlainQuestion(sentence("%s(으)로 유저명을 변경합니다.\n변경합니까?", name.c_str()), [name, show](PopupFrame* question) {
        api::ChangeUserName::create()->request(name, [name, show, close = question->closer()] {
            player().name = name;
            show();
            close();
            showPlainMessage(sentence("%s(으)로 유저명을 변경했습니다.", name.c_str()));
        });
    });
}

}  // namespace talvek::parts
