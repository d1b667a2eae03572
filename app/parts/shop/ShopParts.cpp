#include "app/parts/PartList.h"

namespace talvek::parts {

void addShopParts() {
    addPlanned("CellShopGoods");
    addPlanned("CellShopSpecialGoods");
    addPlanned("TabShopContent");
}

}  // namespace talvek::parts
