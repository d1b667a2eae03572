#pragma once

#include "app/parameter/master/Goods.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Tells that the player can't pay, and leads to the shop, which opens above it.
class PopupShortfallToShop : public PopupFrame {
public:
    static PopupShortfallToShop* create() { return make<PopupShortfallToShop>(); }
    bool init() override;
    void setTextByPriceType(parameter::master::PriceType type);
};

}  // namespace talvek::parts
