#pragma once

#include <string>
#include "app/api/shop/ApiShop.h"
#include "lib/Names.h"

namespace engine {
class Touch;
}

namespace talvek {
class BuilderNode;
}

// How often goods can still be bought, and what all of their cells show.

namespace talvek::parts {

// Values of `Goods::goodsType`.
enum GoodsType { ORDINARY_GOODS = 1, SPECIAL_SET, STEP_UP_PACKAGE };
// Values of `Goods::purchaseLimitType`. Those between the first two count anew in each period.
enum PurchaseLimitType { LIMIT_NONE = 1, LIMIT_FOR_EVER = 5, LIMIT_PER_TERM, LIMIT_ONCE, LIMIT_APPEAL };

// 0 for goods without a limit too.
int getBuyableCount(const api::ShopInfoResponse& entry);
bool isBuyable(const api::ShopInfoResponse& entry);
// A set that still delivers, or a package that was bought.
bool isSpecialSetBoughtStatus(const api::ShopInfoResponse& entry);
// Until the purchases so far count no more; 0 or less when that is past, or without purchases.
int64_t getSecondsUntilReset(const api::ShopInfoResponse& entry);
bool isTermOver(const parameter::master::Goods& goods);

std::string getShopSaleTypeTexture(parameter::master::SaleType type);
// "남은" and the time.
std::string getRemainingTimeText(int64_t seconds);
bool isSwiped(const engine::Touch* touch);
void setShopCellParameter(BuilderNode* cell, const api::ShopInfoResponse& entry);

}  // namespace talvek::parts
