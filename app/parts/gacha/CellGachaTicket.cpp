#include "app/parts/gacha/CellGachaTicket.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "lib/Assert.h"

namespace talvek::parts {

void CellGachaTicket::setGacha(const OtherGacha* gacha) {
    if (!ASSERTED(gacha)) return;
    CellItemGacha::setGacha(gacha);
    _priceItemId = gacha->priceItemId;
    auto* const thumbnail = layout()->getVariableAs<ThumbnailItem*>("_itemThumbnail");
    const auto* const item = rules().findItemById(gacha->priceItemId);
    if (!thumbnail || !item) return;
    const int held = heldCount(gacha);
    thumbnail->setThumbnailItem(item, held);
    // The thumbnail leaves the count of the gacha before where there is none.
    thumbnail->setLabelText("_num", "x%d", held);
}

}  // namespace talvek::parts
