#include "app/parameter/master/ItemTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void Item::read(const VariantMap& row, const Data&) {
    itemId = rowInt(row, "itemId");
    name = rowText(row, "name");
    comment = rowText(row, "comment");
    maxCount = rowInt(row, "maxCount");
    effectCategory = rowInt(row, "effectCategory");
    effectValue = rowInt(row, "effectValue");
    rarityType = rowInt(row, "rarityType");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
    imagePath = rowText(row, "imagePath");
}

void Reward::read(const VariantMap& row, const Data&) {
    rewardGroupId = rowInt64(row, "rewardGroupId");
    giftId = rowInt(row, "giftId");
    count = rowInt(row, "count");
}

void OtherGacha::read(const VariantMap& row, const Data&) {
    priceItemId = rowInt(row, "priceItemId");
    gachaType = rowInt(row, "gachaType");
    displayId = rowInt(row, "displayId");
    price = rowInt(row, "price");
    title = rowText(row, "title");
    characterId = rowInt(row, "characterId");
}

void ExchangeEvolutionItem::read(const VariantMap& row, const Data&) {
    itemId = rowInt(row, "itemId");
    exchangeItemId = rowInt(row, "exchangeItemId");
    exchangeItemCount = rowInt(row, "exchangeItemCount");
    coin = rowInt(row, "coin");
}

}  // namespace talvek::parameter::master
