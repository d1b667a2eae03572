/*
 * Adds the shop's two goods cells and its tab to the part list when addShopParts is called.
 */
#include "app/parts/PartList.h"
#include "app/parts/shop/CellShopGoods.h"
#include "app/parts/shop/CellShopSpecialGoods.h"
#include "app/parts/shop/TabShopContent.h"

namespace talvek::parts {

void addShopParts() {
    addPart<CellShopGoods>();
    addPart<CellShopSpecialGoods>();
    addPart<TabShopContent>();
}

}  // namespace talvek::parts
