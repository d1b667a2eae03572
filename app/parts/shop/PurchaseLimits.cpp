/*
 * Decides whether a payment in money may go ahead this month and shows the popups that stop or
 * delay it. The birthday gives an age, the age a limit, and the limit less the month's total gives
 * what is left. Purchases enter through checkPayment or ask isPayable themselves, and
 * refusePayment then explains a refusal by looking at the same state again.
 */
#include "app/parts/shop/PurchaseLimits.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/shop/PaymentContainers.h"
#include "app/parts/shop/ShopHelper.h"
#include "engine/base/Text.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"
#include "lib/platform/StoreManager.h"

namespace talvek::parts {

namespace {

using Button = PopupFrame::ButtonType;
using Caption = PopupFrame::ButtonSprite;

// Ages must rise from row to row, because the first row that reaches the age wins: 15 gives 5400,
// 16 gives 10800, and 20 matches no row.
constexpr struct { int lastAge, amount; } MONTHLY_LIMITS[] = {{15, 5400}, {LAST_LIMITED_AGE, 10800}};
constexpr int ALERT_AMOUNT = 100000;
constexpr int EPOCH_YEAR = 1970;

}  // namespace

// Moves the birthday to the first of the next month, then reads the seconds elapsed since then as
// a date counted from 1970, so that its year less 1970 is the number of full years. A December
// birthday makes the month 12, which getTimeGm has to carry into January.
int getFixedAge() {
    const UnixTime& clock = *UnixTime::getInstance();
    tm start = clock.getGmTime(player().birthday, false);
    ++start.tm_mon;
    start.tm_mday = 1;
    return clock.getLocalTime(clock.getElapsedSecondsFrom(UnixTime::getTimeGm(&start)), true).tm_year - EPOCH_YEAR;
}

int getPayableMaxPrice() {
    const int age = getFixedAge();
    for (const auto& limit : MONTHLY_LIMITS)
        if (age <= limit.lastAge) return limit.amount;
    return 0;
}

// With a limit of 10800 and 9000 already spent, 1800 is left. A result of 0 is ambiguous: no limit
// at all, or a limit that is used up.
int getPayablePrice() {
    const int limit = getPayableMaxPrice();
    return limit == 0 ? 0 : limit - player().monthlyTotalPurchaseAmount;
}

bool isPayable(int price) {
    if (StoreManager::getInstance()->getUntreatedReceiptCount() > 0) return false;
    // The limit is asked first, since for adults getPayablePrice is 0 and would refuse every price
    // above it.
    return getPayableMaxPrice() == 0 || price <= getPayablePrice();
}

// Receipts are looked at first, as in isPayable, so when both reasons hold the player reads about
// the receipts and not the limit.
void refusePayment(const std::function<void()>& onClosed) {
    if (StoreManager::getInstance()->getUntreatedReceiptCount() == 0) return showOverPurchasePopup(onClosed);
    PopupUtil::showTextPopup(StoreManager::ERROR_TITLE, StoreManager::SEND_ERROR, onClosed);
}

void showPaymentAlertPopup(const PopupFrame::ButtonCallback& onYes) {
    auto* const content = PaymentAlertContainer::create();
    const std::string amount = StringUtil::toStringWithComma(ALERT_AMOUNT);
    content->setMainInfo(format("이번 달의 구입액이 %s원을\n넘었습니다만, 구입을 하시겠습니까?", amount.c_str()).c_str());
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::Two, content);
    popup->setTitle(localized(Localized::CONFIRM));
    popup->setButton(Button::Left, Caption::No);
    popup->setButton(Button::Right, Caption::Yes);
    popup->setButtonCallback(Button::Right, onYes);
    openOnTop(popup);
}

void showOverPurchasePopup(const std::function<void()>& onClosed) {
    auto* const popup =
        PopupFrame::create(PopupFrame::PopupType::VerySmall, PopupFrame::ButtonNum::One, OverPurchaseContainer::create());
    popup->setButton(Button::Center, Caption::Confirm);
    popup->setCloseCallback(onClosed);
    openOnTop(popup);
}

// After a refusal goOn isn't called, and the caller doesn't hear of it. A player who has never set
// the alert's key counts as wanting it.
void checkPayment(int price, const std::function<void()>& goOn) {
    if (!isPayable(price)) return refusePayment(nullptr);
    const bool wantsAlert = AppData::getUserKVS()->getBoolForKey(ShopHelper::KEY_PAYMENT_ALERT, true);
    if (wantsAlert && needAlertToPayment(price)) return showPaymentAlertPopup(PopupFrame::closing(goOn));
    goOn();
}

}  // namespace talvek::parts
