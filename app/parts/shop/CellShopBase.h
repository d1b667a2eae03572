#pragma once

#include <functional>
#include "app/api/shop/ApiShop.h"
#include "engine/event/Touch.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Base of the cells that show goods. A tap offers them, or tells why they can't be had.
class CellShopBase : public BuilderNode {
public:
    // The entry has to outlive the cell.
    void setParameter(const api::ShopInfoResponse& entry);
    std::function<void(const api::ShopInfoResponse* entry, Touch* touch)> _onCellTouched;

protected:
    // Shows the entry as it is now, from the start.
    void fill();
    virtual void showState() = 0;
    virtual void showPressed(bool /*isPressed*/) {}

    const api::ShopInfoResponse* _entry = nullptr;
    // What a tap tells in place of the offer; null while the goods can be tapped.
    const char* _refusal = nullptr;

private:
    void addListener();
};

}  // namespace talvek::parts
