/*
 * Shows one user in a friend list and carries out following, unfollowing and removing a follower.
 * The same row serves four tabs: the cell type decides which buttons are visible, and separate
 * setters decide which of them can be pressed. The type has to be set before those, because they
 * treat the follower tab differently. A tap on a button opens a question, the confirmed question
 * sends a request, and the answer updates the row and tells the list through callbacks. Members
 * are looked up by name and may be absent from a layout.
 */
#include "app/parts/friend/CellFriend.h"

#include "app/api/friend/ApiFollow.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/button/ButtonFriend.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/friend/PopupAddFollow.h"
#include "app/parts/friend/PopupReleaseFollow.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/scene/character/ProduceCharacterDetail.h"
#include "engine/base/Text.h"
#include "lib/Localized.h"
#include "lib/TimeText.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::user::UserState;
using ButtonType = PopupFrame::ButtonType;

namespace {

constexpr auto THUMBNAIL = "_produceCharacterThumbnail";
constexpr auto FOLLOW = "_partsButtonFriendFollow", UNFOLLOW = "_partsButtonFriendUnFollow",
               RECOMMEND = "_partsButtonFriendRecommend";

void showFollowListFull() {
    auto* const popup = PopupUtil::showTextPopup(localized(Localized::CONFIRM), "더 이상 팔로우 할 수 없습니다.");
    popup->setButton(ButtonType::Center, PopupFrame::ButtonSprite::Close);
    popup->setButtonColor(ButtonType::Center, PopupFrame::ButtonColor::Negative);
}

// Somebody without a leader; there is nobody to add.
void clearThumbnail(ThumbnailEventCharacter* thumbnail) {
    thumbnail->resetCharacterData();
    showMembers(thumbnail, false, {"plusIcon"});
}

}  // namespace

bool CellFriend::init() {
    if (!BuilderNode::init()) return false;
    addTapListener(this, [this](Touch* touch) {
        const SceneNode* const leader = getVariable(THUMBNAIL);
        // Judged by where the touch began. A touch that starts on the leader's picture is left to
        // the thumbnail's own callback, so one tap does not do two things. In a layout without a
        // thumbnail the whole row reacts.
        if (!leader || !leader->worldBox().contains(touch->start())) call(_tapCallback, this, touch);
    });
    return true;
}

void CellFriend::onNodeLoaded(SceneNode*, NodeLoader*) {
    if (auto* const thumbnail = getVariableAs<ThumbnailEventCharacter*>(THUMBNAIL))
        thumbnail->_tapCallback = [this](ThumbnailEventCharacter*, const Vec2&) { openLeader(); };
    // Following works the same from a recommendation, so both buttons share one handler.
    for (const char* member : {FOLLOW, RECOMMEND}) {
        if (auto* const button = getVariableAs<ButtonFriend*>(member)) button->setTapCallback([this] { onTappedFollowBtn(); });
    }
    if (auto* const button = getVariableAs<ButtonFriend*>(UNFOLLOW)) button->setTapCallback([this] { onTappedUnFollowBtn(); });
}

void CellFriend::setUserData(const parameter::user::FollowUser* user) {
    if (!ASSERTED(user)) return;
    // A copy, so the row does not depend on the caller's record when a button is tapped later.
    _user = *user;
    setLabelText("_userLevelLabel", "Lv.%d", _user.level);
    setLabelText("_userNameLabel", _user.name);
    // Zero means there is no rate to show. With pRate 0 and pep 120 the label shows 120 beside the
    // other icon; with pRate 1500 it shows 1500 and pep is ignored.
    const bool hasRate = _user.pRate != 0;
    setSpriteTexture("_icon", std::string(hasRate ? "2d/common/13_icon/common_icon_pvp_rate.png"
                                                  : "2d/eventBase/championship/championship_icon_championshipPoint.png"));
    setPvpRate(hasRate ? _user.pRate : _user.pep);
    // A channel other than zero shows the user as online there; with zero the time since the last
    // login is shown instead.
    _user.ch ? setLoginChannnel(_user.ch) : setElapsedTimeFromLastLogged(_user.etfll);

    auto* const thumbnail = getVariableAs<ThumbnailEventCharacter*>(THUMBNAIL);
    if (!thumbnail) return;
    // The thumbnail is cleared rather than skipped, or a row filled before would keep the previous
    // user's leader.
    if (!_user.leaderProduceCharacter) return clearThumbnail(thumbnail);
    thumbnail->setUserCharacter(_user.leaderProduceCharacter.get());
    showMembers(thumbnail, true, {"levelNode"});
}

// Followers get both the follow and the unfollow button, followed users only unfollow, search
// results only follow, and recommendations only their own button.
void CellFriend::setCellType(FriendTabType type) {
    _cellType = type;
    const bool isFollower = type == FriendTabType::FOLLOWER;
    showMembers(this, type == FriendTabType::FOLLOW || isFollower, {UNFOLLOW});
    showMembers(this, type == FriendTabType::SEARCH_BY_ID || isFollower, {FOLLOW});
    showMembers(this, type == FriendTabType::RECOMMENDED, {RECOMMEND});
    showMembers(this, type == FriendTabType::FOLLOW || type == FriendTabType::SEARCH_BY_ID, {"_userInfo"});
    // Two buttons stand side by side.
    if (SceneNode* const button = getVariable(UNFOLLOW)) button->setPosition(isFollower ? 154 : 234, 24);
}

// True means the user can still be followed, so unfollowing gets the opposite state. On the
// follower tab that button removes a follower instead, which has nothing to do with one's own
// following; setFollower controls it there.
void CellFriend::setFollowEnable(bool enabled) {
    _isFollowEnable = enabled;
    if (_cellType != FriendTabType::FOLLOWER) enableButton(UNFOLLOW, !enabled);
    enableButton(FOLLOW, enabled);
    enableButton(RECOMMEND, enabled);
}

// The counterpart for the follower tab; on other tabs it changes nothing.
void CellFriend::setFollower(bool isFollower) {
    if (_cellType == FriendTabType::FOLLOWER) enableButton(UNFOLLOW, isFollower);
}

void CellFriend::enableButton(const char* member, bool enabled) {
    if (auto* const button = getVariableAs<ButtonFriend*>(member)) button->setEnableBtn(enabled);
}

void CellFriend::setPvpRate(int value) { setLabelText("_arenaPointLabel", UserState::getPvpRateString(value)); }

void CellFriend::setLoginChannnel(int channel) {
    setLabelText("_loginChannelLabel", format("채널%d", channel));
    setLoginInfoVisible(true);
}

void CellFriend::setElapsedTimeFromLastLogged(int64_t seconds) {
    setLabelText("_loginInfoLabel", timeAgo(seconds));
    setLoginInfoVisible(false);
}

// The channel and the last login exclude each other, so each call switches both groups and a
// refilled row shows no leftovers.
void CellFriend::setLoginInfoVisible(bool isOnline) {
    showMembers(this, isOnline, {"_loginChannelLabel"});
    showMembers(this, !isOnline, {"_loginInfoLabel", "_lastLoginText"});
}

void CellFriend::openLeader() const {
    if (!_user.leaderProduceCharacter) return;
    scene::ProduceCharacterDetail::pushStranger(_user.leaderProduceCharacter);
}

void CellFriend::onTappedFollowBtn() {
    auto* const popup = make<PopupAddFollow>();
    if (!ASSERTED(popup)) return;
    popup->setUser(&_user);
    // The question is passed on and not closed at once: requestFollow closes it when the list is
    // full, when the request fails and when it succeeds.
    popup->setButtonCallback(ButtonType::Right, whileAlive(this, [this](PopupFrame* question) { requestFollow(question); }));
    popup->open();
}

// The player may have left the list by the time the server answers.
void CellFriend::requestFollow(PopupFrame* popup) {
    // Checked before anything is sent, so a full list costs no request.
    if (player().isMaxFollowUser()) {
        popup->close();
        return showFollowListFull();
    }
    // Closing does not depend on the row. If the row has gone by the time of the answer,
    // showFollowed does nothing but the popup still closes.
    const auto close = popup->closer();
    const auto showFollowed = whileAlive(this, [this] { changeFollowEnable(false); });
    auto* const request = api::AddFollow::create();
    request->_onFailure = [close](auto&&...) { close(); };
    request->request(_user.userId, [showFollowed, close] {
        showFollowed();
        close();
    });
}

void CellFriend::onTappedUnFollowBtn() {
    // On this tab the button ends the other user's following, not the player's own, so it asks
    // another question and sends another request.
    if (_cellType == FriendTabType::FOLLOWER) {
        PopupUtil::showYesNoPopup("팔로워 해제", "정말로 팔로워를 해제하겠습니까?",
                                  PopupFrame::closing(whileAlive(this, [this] { requestFollowerRemoval(); })));
        return;
    }
    auto* const popup = make<PopupReleaseFollow>();
    if (!ASSERTED(popup)) return;
    popup->setButtonCallback(ButtonType::Right, PopupFrame::closing(whileAlive(this, [this] { requestUnFollow(); })));
    popup->open();
}

void CellFriend::requestUnFollow() {
    const auto showReleased = whileAlive(this, [this] { changeFollowEnable(true); });
    // The id is copied because the row may be gone when the answer comes. The player's own data is
    // updated in any case; only the change to the buttons needs the row.
    api::ReleaseFollow::create()->request(_user.userId, [userId = _user.userId, showReleased] {
        player().deleteFollowUser(userId);
        showReleased();
    });
}

void CellFriend::requestFollowerRemoval() {
    auto* const request = api::ReleaseFollower::create();
    request->_onSuccess = whileAlive(this, [this](auto&&...) {
        // Disables the remove button, so the same follower cannot be removed twice from this row.
        // The list then hears of the change first and of the removal second.
        setFollower(false);
        call(_followChangedCallback, this);
        call(_followerRemovedCallback);
    });
    request->request(_user.userId);
}

// Used with false after following and with true after unfollowing. The buttons change before the
// list is told, so its callback finds the row up to date.
void CellFriend::changeFollowEnable(bool enabled) {
    setFollowEnable(enabled);
    call(_followChangedCallback, this);
}

}  // namespace talvek::parts
