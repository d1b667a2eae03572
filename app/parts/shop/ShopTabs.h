#pragma once

#include <list>
#include <memory>
#include <vector>
#include "app/api/shop/ApiShop.h"

namespace talvek::parts {

// The goods of one shop type, in the order in which they are shown.
struct ShopTab {
    parameter::master::ShopType shopType{};
    // For the tab's badge.
    parameter::master::SaleType saleType = parameter::master::SaleType::NONE;
    std::list<std::unique_ptr<api::ShopInfoResponse>> entries;
};

// A tab for each type that has goods for this player now. Of a trainer skill only the next level is offered.
std::vector<ShopTab> splitIntoTabs(std::list<std::unique_ptr<api::ShopInfoResponse>>&& entries);
// From 0 at the top to 1 at the bottom of a strip with all tabs.
float getTabPlace(parameter::master::ShopType type);

}  // namespace talvek::parts
