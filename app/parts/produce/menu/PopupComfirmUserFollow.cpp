/*
 * Fills a popup with another player's level, ranks, follow counts and leaders, and opens more
 * about them on request. `init` must have loaded the layout before `initUserData` writes into it.
 * The handlers read the player from `_user` when they are tapped, which is why the popup shares
 * ownership of the record.
 */
#include "app/parts/produce/menu/PopupComfirmUserFollow.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/profile/PopupUserData.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/scene/character/BattleCharacterDetail.h"

namespace talvek::parts {

namespace {

using parameter::user::UserState;

constexpr int MAX_FOLLOWERS = 1000;

}  // namespace

bool PopupComfirmUserFollow::init() {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::Two, "ccbi/parts/produce/popup/PopupConfirmUserFollow.ccbi"))
        return false;
    setTitle("팔로우 확인");
    setButton(ButtonType::Left, "팔로우하지 않는다", TEXT_SIZE - 1);
    setButton(ButtonType::Right, "팔로우 한다");
    return true;
}

void PopupComfirmUserFollow::initUserData(std::shared_ptr<parameter::user::FollowUser> user) {
    _user = std::move(user);
    // The limit on follows depends on the level. A level without master data gives null, and the
    // label then shows a limit of 0, such as 12/0.
    const auto* const level = rules().findUserParameterByLevel(_user->level);
    content()->setLabelText("_levelLabel", "Lv.%d", _user->level);
    content()->setLabelText("_nameLabel", _user->name);
    content()->setLabelText("_pvpRankLabel", UserState::getPvpRankString(_user->pRank));
    content()->setLabelText("_pvpPointLabel", UserState::getPvpRateString(_user->pRate));
    content()->setLabelText("_producedCountLabel", "%d명", _user->totalProduceCompleteCount);
    content()->setLabelText("_followeeLabel", "%d/%d", _user->followCount, level ? level->maxFollowCount : 0);
    // The limit on followers is the same at every level, unlike the one above.
    content()->setLabelText("_followerLabel", "%d/%d", _user->followerCount, MAX_FOLLOWERS);
    showLeaders();
    setHandler("_battleCharacterListButton", [this] { PopupUserData::showBattleCharacters(_user->userId); });
}

void PopupComfirmUserFollow::showLeaders() {
    // Either leader may be missing, and its thumbnail then stays as the layout made it.
    if (_user->leaderProduceCharacter)
        content()->getVariableAs<ThumbnailEventCharacter*>("_storyLeader")->setUserCharacter(_user->leaderProduceCharacter.get());
    if (!_user->leaderBattleCharacter) return;
    auto* const fighter = content()->getVariableAs<ThumbnailBattleCharacter*>("_battleLeader");
    fighter->setBattleCharacter(_user->leaderBattleCharacter.get());
    // Set only when there is a battle leader, since the handler reads that leader's id. Taps other
    // than a long one do nothing.
    fighter->setThumbnailTapEventCallback([this](ThumbnailBattleCharacter*, ThumbnailBase::TapCase tapCase) {
        if (tapCase == ThumbnailBaseDelegate::LONG_TAP)
            scene::BattleCharacterDetail::pushScene(_user->leaderBattleCharacter->userBattleCharacterId, _user->userId);
    });
}

}  // namespace talvek::parts
