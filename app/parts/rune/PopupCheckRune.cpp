/*
 * Wraps a RuneDetail in a popup and decides from the rune's owner whether its two buttons are
 * shown. The static methods open it for viewing only: they fill it first and then hide the buttons
 * again. For an own rune it keeps the player's shared object and the worn flag of that moment, and
 * compares both whenever it enters the scene, closing itself if the rune has changed meanwhile.
 */
#include "app/parts/rune/PopupCheckRune.h"

#include "app/api/user/ApiUser.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/rune/RuneDetail.h"
#include "engine/base/Text.h"
#include "lib/Localized.h"

namespace talvek::parts {

namespace {
constexpr auto KEY_CLOSE = "PopupCheckRune::close";
}

PopupCheckRune* PopupCheckRune::show(const Rune* rune) {
    PopupCheckRune* const popup = rune ? create() : nullptr;
    if (!popup) return nullptr;
    popup->setUserRune(rune);
    popup->setLocalZOrder(Z_ORDER_TOP);
    // This has to follow setUserRune, which shows both buttons for an own rune.
    popup->setVisibleButton(false, true);
    popup->setVisibleButton(false, false);
    popup->open();
    return popup;
}

void PopupCheckRune::showWithId(int64_t userId, int64_t userRuneId) {
    const auto open = [](const std::shared_ptr<Rune>& rune) {
        // The detail holds only a plain pointer, so the popup must share ownership of a rune that
        // came from the server. It is set after show, because setUserRune leaves _rune null for
        // other players' runes.
        if (PopupCheckRune* const popup = show(rune.get())) popup->_rune = rune;
    };
    if (userId == player().auth.userId)
        open(player().findRuneById(userRuneId));
    else
        api::User::create()->getRuneDetail(userId, userRuneId, open);
}

bool PopupCheckRune::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::One, "ccbi/parts/popup/PopupCheckRune.ccbi")) return false;
    _detail = content()->getVariableAs<RuneDetail*>("detail");
    if (!ASSERTED(_detail)) return false;
    setTitle(format("%s정보", localized(Localized::RUNE)));
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    return true;
}

void PopupCheckRune::setUserRune(const Rune* rune) {
    if (!ASSERTED(rune)) return;
    _detail->setUserRune(rune);
    const bool isOwn = rune->userId == player().auth.userId;
    setVisibleButton(isOwn, true);
    setVisibleButton(isOwn, false);
    _rune = isOwn ? player().findRuneById(rune->userRuneId) : nullptr;
    _wasWorn = rune->useFlag;
}

void PopupCheckRune::onEnter() {
    PopupFrame::onEnter();
    // Without a kept rune, or with another player's, there is nothing to compare with the player's
    // data.
    if (!_rune || _rune->userId != player().auth.userId) return;
    // On a page that lay above it may have been sold, put on or taken off.
    const bool isUnchanged = _rune->useFlag == _wasWorn && player().findRuneById(_rune->userRuneId);
    // Closing waits for the next scheduler update, so that the popup is not taken down while it is
    // still entering the scene.
    if (!isUnchanged) scheduleOnce([this](float) { close(); }, KEY_CLOSE, 0);
}

void PopupCheckRune::setVisibleButton(bool visible, bool isLeft) { _detail->setVisibleButton(visible, isLeft); }

void PopupCheckRune::setTappedButton(std::function<void(const Rune& rune, bool isLeft)> callback) {
    _detail->buttonCallback = [callback = std::move(callback)](RuneDetail* detail, bool isLeft) {
        // An empty detail has no rune to pass on, so its taps are not reported.
        if (detail->getUserRune()) call(callback, *detail->getUserRune(), isLeft);
    };
}

void PopupCheckRune::setHideEquipBadge() { _detail->setBadgeType(RuneDetail::BadgeType::Hidden); }

}  // namespace talvek::parts
