#pragma once

#include "app/parts/shop/CellShopBase.h"

namespace talvek::parts {

// Ordinary goods, two to a row. Sold out, it counts down until they can be bought again.
class CellShopGoods : public CellShopBase {
public:
    static constexpr auto KEY_CLASS_NAME = "CellShopGoods";

    static CellShopGoods* create();
    void update(float seconds) override;

private:
    void showState() override;
    void showPressed(bool isPressed) override;
};

}  // namespace talvek::parts
