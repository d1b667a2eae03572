/*
 * Fills one row of the gift list and counts down the time left to receive the gift. setGiftData
 * writes the icon, comment, title and button, then either marks the row as expired or starts
 * update, which rewrites the time label as the seconds change and stops itself at expiry. A row
 * can be filled again with another gift, so setGiftData also resets the state that the previous
 * one left behind.
 */
#include "app/parts/gift/CellGift.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/ControlButton.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::master::GiftType;
using parameter::master::Reward;

namespace {

// In UTF-16 units.
constexpr int MAX_MESSAGE_LENGTH = 30;
constexpr int64_t MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
constexpr Color4B GREEN{0, 255, 0}, RED{255, 0, 0};

// Empty for what the tables don't know.
std::string nameOf(const parameter::user::Reward& gift) {
    if (gift.giftType == GiftType::FRIEND_POINT) return "친구P";
    if (gift.giftType == GiftType::CHARACTER) {
        const auto* const character = rules().findCharacterById(gift.giftId);
        return character ? character->name : "";
    }
    if (gift.giftType == GiftType::RUNE) {
        const auto* const rune = rules().findRuneById(gift.giftId);
        return rune ? rune->name : "";
    }
    // Gems are looked up under one fixed item id, so their giftId plays no part. The types still
    // left go through Reward::getItem.
    const auto* const item = Reward::isGem(gift.giftType) ? rules().findItemById(parameter::master::Item::GEM_ID)
                                                          : Reward::getItem(gift.giftType, gift.giftId);
    return item ? item->name : "";
}

}  // namespace

bool CellGift::init() {
    if (!BuilderPart::init("ccbi/parts/cell/CellGift.ccbi")) return false;
    // _isExpired is read at the tap, not here, so a row that runs out while it is shown switches
    // callbacks without a new handler.
    setHandler("_btnReceive", [this] { call(_isExpired ? _expiredCallback : _receiveCallback, this); });
    if (auto* const button = layout()->getVariableAs<ControlButton*>("_btnReceive")) button->soundKind = ControlButton::MISSION;
    return true;
}

void CellGift::setGiftData(std::shared_ptr<Gift> gift) {
    // A null gift leaves the row as it was.
    if (!ASSERTED(gift)) return;
    _gift = std::move(gift);
    if (auto* const icon = layout()->getVariableAs<ThumbnailReward*>("_icon")) {
        icon->setParameter(_gift->reward.giftType, _gift->reward.giftId, _gift->reward.count);
        icon->hideCountLabel();
    }
    layout()->setLabelText("_comment", StringUtil::resize(_gift->comment, MAX_MESSAGE_LENGTH));
    showMembers(layout(), parameter::user::GiftManager::getInstance()->isNew(_gift->userGiftId), {"_new"});
    showTitle();
    // Must come before showExpired: it colours the time labels green or white, and the red of an
    // expired gift has to win.
    showButton();

    _isExpired = false;
    showMembers(layout(), false, {"_bgGray"});
    const int64_t remaining = UnixTime::getInstance()->getRemainingSecondsFrom(_gift->limitDatetime);
    // Disabled only if the time was already over when the row was filled. A gift that runs out
    // later keeps its enabled button.
    if (auto* const button = layout()->getVariableAs<Control*>("_btnReceive")) button->setEnabled(remaining >= 1);
    if (remaining < 1) return showExpired();
    showRemaining(remaining);
    startUpdate();
}

void CellGift::showTitle() {
    const std::string name = nameOf(_gift->reward);
    layout()->setLabelText("_title", name.empty() ? "" : sentence("%s x %d", name.c_str(), _gift->reward.count));
    SceneNode* const title = layout()->getVariable("_title");
    const SceneNode* const bounds = layout()->getVariable("_nodeTitleConstraints");
    if (!title || !bounds) return;
    // A reused row may still be squeezed from a longer title, so the width is fitted from the
    // natural scale.
    title->setScaleX(1);
    gui::util::adjustNodeWidth(title, bounds->getContentSize().width);
}

void CellGift::showButton() {
    const bool isUsed = _gift->reward.giftType == GiftType::USED_ITEM;
    layout()->setSpriteTexture("_btnText", std::string(isUsed ? "2d/common/09_text/btn/present_text_btn_use.png"
                                                              : "2d/common/09_text/btn/present_text_btn_g_receive.png"));
    if (auto* const button = layout()->getVariableAs<ControlButton*>("_btnReceive"))
        button->setBackground(isUsed ? "2d/common/01_btn/present_btn_use.png" : "2d/common/01_btn/common_btn_sub_s_p_w130.png");
    setTextColor(isUsed ? GREEN : Color4B::WHITE);
}

void CellGift::update(float) {
    const int64_t remaining = UnixTime::getInstance()->getRemainingSecondsFrom(_gift->limitDatetime);
    // Skips the frames within the same second. While the countdown runs _shownSeconds is at least
    // 1, so the change to 0 is never missed.
    if (remaining == _shownSeconds) return;
    remaining < 1 ? showExpired() : showRemaining(remaining);
}

void CellGift::showRemaining(int64_t seconds) {
    _shownSeconds = seconds;
    // The largest unit that fits, rounded down: 90000 seconds give 1 day, 7199 give 1 hour. Below
    // a minute the division gives 0, which is raised to 1, so 30 seconds read as 1 minute.
    const auto [unit, pattern] = seconds >= DAY    ? std::pair(DAY, "앞으로%lld일")
                                 : seconds >= HOUR ? std::pair(HOUR, "앞으로%lld시간")
                                                   : std::pair(MINUTE, "앞으로%lld분");
    layout()->setLabelText("_time", format(pattern, std::max(1LL, static_cast<long long>(seconds / unit))));
}

// The button keeps working, so that a tap can say why.
void CellGift::showExpired() {
    stopUpdate();
    _isExpired = true;
    showMembers(layout(), true, {"_bgGray"});
    setTextColor(RED);
    layout()->setLabelText("_time", std::string("기한 종료"));
}

void CellGift::setTextColor(const Color4B& color) {
    for (const char* member : {"receiveLimitText", "_time"}) {
        if (auto* const label = layout()->getVariableAs<Label*>(member)) label->setTextColor(color);
    }
}

void CellGift::runRemove(const std::function<void(CellGift*)>& onRemoved) {
    // Nothing is animated: the callback runs before this returns, and update no longer touches the
    // row by then.
    stopUpdate();
    call(onRemoved, this);
}

void CellGift::runUp(const std::function<void()>& onMoved) {
    setPositionY(getPositionY() + getContentSize().height);
    call(onMoved);
}

}  // namespace talvek::parts
