#include "app/parts/shop/OpenShop.h"

#include "app/parts/shop/PopupShop.h"

namespace talvek::parts {

void openShop(parameter::master::ShopType shopType, const std::function<void()>& onClosed) {
    PopupFrame* const popup = PopupShop::create(shopType, onClosed);
    if (!popup) return;
    popup->setLocalZOrder(PopupFrame::Z_ORDER_TOP);
    popup->open();
}

}  // namespace talvek::parts
