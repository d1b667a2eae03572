#include "app/parameter/master/ItemTables.h"

#include "app/parameter/master/Data.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::master {

void Item::read(const VariantMap& row, const Data&) {
    itemId = rowInt(row, "itemId");
    name = rowText(row, "name");
    comment = rowText(row, "comment");
    purposeType = rowEnum<PurposeType>(row, "purposeType");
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
    giftType = rowEnum<GiftType>(row, "giftType");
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

std::vector<const Item*> ItemTables::findItemPtrListByPurposeType(Item::PurposeType type, bool onlyValidNow) const {
    return findAll(_items, [=](const Item& item) {
        return item.purposeType == type &&
               (!onlyValidNow || UnixTime::getInstance()->isValidTerm(item.startDatetime, item.endDatetime));
    });
}

const Item* ItemTables::findItemByPurposeTypeAndRarityType(Item::PurposeType type, int32_t rarityType) const {
    return findFirst(_items,
                     [=](const Item& item) { return item.purposeType == type && item.rarityType == rarityType; });
}

const ExchangeEvolutionItem* ItemTables::findExchangeEvolutionItem(int32_t itemId) const {
    return findFirst(_exchangeEvolutionItems, [=](const ExchangeEvolutionItem& row) { return row.itemId == itemId; });
}

const OtherGacha* ItemTables::findOtherGachaById(int32_t priceItemId) const {
    return findFirst(_otherGachas, [=](const OtherGacha& gacha) { return gacha.priceItemId == priceItemId; });
}

}  // namespace talvek::parameter::master
