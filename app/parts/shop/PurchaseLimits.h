#pragma once

#include "app/parts/popup/base/PopupFrame.h"

// What young players may spend in a month.

namespace talvek::parts {

// Up to this age there is a limit.
constexpr int LAST_LIMITED_AGE = 19;

// A new age begins with the month after the birthday's.
int getFixedAge();
// The month's limit, and what is left of it, which may be negative. Both are 0 for adults.
int getPayableMaxPrice();
int getPayablePrice();

// Whether goods of this price may be offered for money: they fit into what is left, and the server has confirmed all earlier
// payments, so that nothing is paid twice.
bool isPayable(int price);
// The game itself warns of no payment.
inline bool needAlertToPayment(int /*price*/) { return false; }
// Tells why something isn't payable.
void refusePayment(const std::function<void()>& onClosed);
void showPaymentAlertPopup(const PopupFrame::ButtonCallback& onYes);
void showOverPurchasePopup(const std::function<void()>& onClosed);
// Goes on with a payment at once, after the alert that the player wants, or not at all.
void checkPayment(int price, const std::function<void()>& goOn);

}  // namespace talvek::parts
