#pragma once

#include "app/parameter/master/Goods.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Planned: what follows a payment, and the limits for young players.
struct ShopHelper {
    static constexpr auto KEY_PAYMENT_ALERT = "ShopHelper::KEY_PAYMENT_ALERT";
};

inline void doCommonPaymentProcess(Event*, const parameter::master::Goods&, const std::function<void()>& onFinished) {
    call(onFinished);
}
inline void addSpecialSetSchedule(const std::string& /*text*/, int /*hour*/, int /*count*/) {}
inline bool isPayable(int /*price*/) { return true; }
inline bool needAlertToPayment(int /*price*/) { return false; }
inline void showPaymentAlertPopup(const PopupFrame::ButtonCallback& /*onYes*/) {}
inline void showOverPurchasePopup(const std::function<void()>& onClosed) { call(onClosed); }

}  // namespace talvek::parts
