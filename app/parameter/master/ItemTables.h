#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class Item {
public:
    int32_t itemId = 0;
    std::string name;
    std::string comment;
    // LINK purposeType | enum `Item::PurposeType` (int32) | "purposeType"
    int32_t maxCount = 0;
    int32_t effectCategory = 0;
    int32_t effectValue = 0;
    int32_t rarityType = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;
    std::string imagePath;

    void read(const VariantMap& row, const Data& data);
};

class Reward {
public:
    int64_t rewardGroupId = 0;
    // LINK giftType | enum `GiftType` (int32) | "giftType"
    int32_t giftId = 0;
    int32_t count = 0;
    // LINK characterAwaken | pointer to const `CharacterAwaken` | none
    // LINK characterAwakenLookedUp | bool | none

    void read(const VariantMap& row, const Data& data);
};

class OtherGacha {
public:
    int32_t priceItemId = 0;
    int32_t gachaType = 0;
    int32_t displayId = 0;
    int32_t price = 0;
    std::string title;
    int32_t characterId = 0;

    void read(const VariantMap& row, const Data& data);
};

class ExchangeEvolutionItem {
public:
    int32_t itemId = 0;
    int32_t exchangeItemId = 0;
    int32_t exchangeItemCount = 0;
    int32_t coin = 0;

    void read(const VariantMap& row, const Data& data);
};

// Items, rewards and what is traded for them.
class ItemTables {
public:
protected:
    std::vector<Item> _items;
    std::vector<Reward> _rewards;
    std::vector<OtherGacha> _otherGachas;
    std::vector<ExchangeEvolutionItem> _exchangeEvolutionItems;
    UniqueIndex<int32_t, Item> _itemIndex;
    GroupIndex<int64_t, Reward> _rewardIndex;
};

}  // namespace talvek::parameter::master
