#pragma once

#include <functional>

#include "app/parameter/master/Goods.h"

namespace talvek::parts {

// Opens the shop at this tab, above the popups of the running scene. A player whose birthday is not known is asked for it first.
void openShop(parameter::master::ShopType shopType, const std::function<void()>& onClosed = nullptr);

}  // namespace talvek::parts
