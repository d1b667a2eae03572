/*
 * Decides at creation whether the popup asks or refuses, by comparing today's count of released
 * follows with the configured limit. The date check has to come before the count is read.
 */
#include "app/parts/friend/PopupReleaseFollow.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "lib/Localized.h"

namespace talvek::parts {

bool PopupReleaseFollow::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::Two)) return false;
    setLocalZOrder(Z_ORDER_TOP);
    // The list may have been open since yesterday.
    appData().checkLastHomeDate();
    using parameter::master::Config;
    const int limit = configInt(Config::Type::UNFOLLOWS_PER_DAY);
    // With a limit of 5, a count of 4 still gets the question and 5 the refusal, which swaps the
    // two buttons for a single one.
    if (player().todaysFollowReleaseCount < limit) {
        setTitle("팔로우 해제");
        setDetailText("정말로 팔로우를 해제합니까?\n(하루 5명까지입니다.\n0시에 리셋됩니다.)");
        setButton(ButtonType::Left, ButtonSprite::No);
        setButton(ButtonType::Right, ButtonSprite::Yes);
    } else {
        setTitle(localized(Localized::CONFIRM));
        setDetailText("이 이상 팔로우를 해제할 수 없습니다.\n(하루 5명까지 입니다.)");
        setButtonVisible(ButtonNum::One);
        setButton(ButtonType::Center, ButtonSprite::Confirm);
    }
    return true;
}

}  // namespace talvek::parts
