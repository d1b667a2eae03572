#pragma once

#include "app/parameter/master/Goods.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Leads through the registration of the birthday before the first purchase: entry, confirmation, and a word that it is done.
// Each popup carries what the next one needs, so the flow ends with whichever is left.
class PopupRegisterBirthday {
public:
    // The first popup, not yet opened. `onDone` is called too when the player declines.
    static PopupFrame* create(const std::function<void()>& onDone);
    // After a registration the shop opens, and `onDone` waits until that closes.
    static PopupFrame* create(parameter::master::ShopType shopType, const std::function<void()>& onDone);
};

}  // namespace talvek::parts
