#pragma once

#include "app/parameter/master/Goods.h"
#include "app/parts/popup/base/PlannedPopup.h"

namespace talvek::parts {

// Planned: the shop.
class PopupShop : public PlannedPopup {
public:
    // Not yet opened. For a player without a birthday it is the question for it.
    static PopupFrame* create(parameter::master::ShopType, const Callback& onClosed) {
        PopupFrame* const popup = make<PopupShop>();
        popup->setCloseCallback(onClosed);
        return popup;
    }
};

}  // namespace talvek::parts
