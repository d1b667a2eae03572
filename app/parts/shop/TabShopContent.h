#pragma once

#include <functional>
#include "app/parameter/master/Goods.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A tab at the shop's left edge. The chosen one sticks out.
class TabShopContent : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "TabShopContent";
    static inline const Size CELL_SIZE{85, 56};

    struct ViewParam {
        bool isActive = false;
        parameter::master::SaleType saleType = parameter::master::SaleType::NONE;
        parameter::master::ShopType shopType = parameter::master::ShopType::DEFAULT;
    };

    static TabShopContent* create();
    // Once; later changes go by `apply`.
    void setup(const ViewParam& param, const std::function<void(const ViewParam&)>& onTapped);
    void apply();
    void setActiveState(bool isActive);

    ViewParam _param;

private:
    float _baseX = 0;
};

}  // namespace talvek::parts
