/*
 * Creates the shop popup with its tab and closing callback and hands it to openOnTop for showing.
 */
#include "app/parts/shop/OpenShop.h"

#include "app/parts/popup/base/OnTop.h"
#include "app/parts/shop/PopupShop.h"
#include "app/parts/shop/ShopHelper.h"

namespace talvek::parts {

void openShop(parameter::master::ShopType shopType, const std::function<void()>& onClosed) {
    openOnTop(PopupShop::create(shopType, onClosed));
}

}  // namespace talvek::parts
