#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

enum class RuneType : int32_t;

// What a reward gives, and with it what the reward's id means.
enum class GiftType : int32_t {
    ITEM = 1,
    FIRST_ENERGY = 2,
    SECOND_ENERGY = 3,
    FRIEND_POINT = 4,
    PVP_POINT = 5,
    COIN = 7,
    PAID_GEM = 8,
    STAFF_GEM = 9,
    FREE_GEM = 10,
    CHARACTER = 11,
    RUNE = 12,
    // Used at once when it is received.
    USED_ITEM = 13,
    BONUS_GEM = 14,
    TRAINER_POINT = 15
};

class Item {
public:
    // The items that stand for currencies, and those that the game names itself.
    static constexpr int32_t FIRST_ENERGY_ID = 1010001;
    static constexpr int32_t SECOND_ENERGY_ID = 1020001;
    static constexpr int32_t COIN_ID = 1030001;
    static constexpr int32_t GEM_ID = 1040001;
    static constexpr int32_t STRENGTH_BALL_ID = 1050001;
    static constexpr int32_t PVP_POINT_ID = 1090001;
    static constexpr int32_t TRAINER_POINT_ID = 1210001;

    // Others than these come from the server too.
    enum class PurposeType : int32_t {
        STRENGTH_BALL = 2,
        EVOLUTION = 3,
        FIRST_ENERGY = 4,
        GACHA_TICKET = 8,
        FREE_GEM = 11,
        // Also the coins that fighters drop.
        COIN_BOOSTER = 12,
        STRENGTH_BALL_BOOSTER = 14,
        AUTO_PRODUCE_TICKET = 16,
        AWAKENING = 17,
        STORY_RELEASE_TICKET = 19
    };

    int32_t itemId = 0;
    std::string name;
    std::string comment;
    PurposeType purposeType{};
    int32_t maxCount = 0;
    int32_t effectCategory = 0;
    int32_t effectValue = 0;
    int32_t rarityType = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;
    // See `getImagePath`.
    std::string imagePath;

    void read(const VariantMap& row, const Data& data);
    // An awakening item without a picture shows its character.
    std::string getImagePath() const;
    // Sorts by id and leaves each id once.
    static void doUnique(std::vector<const Item*>& items);
};

// Something that the game hands out. Lists and results also make rewards of their own to show them.
class Reward {
public:
    int64_t rewardGroupId = 0;
    GiftType giftType{};
    int32_t giftId = 0;
    int32_t count = 0;

    void read(const VariantMap& row, const Data& data);

    // The item that names and pictures a gift; null for characters, runes and friend points.
    static const Item* getItem(GiftType type, int32_t giftId);
    const Item* getItem() const { return getItem(giftType, giftId); }
    // -1 for what has no rarity.
    static int32_t getRarityType(GiftType type, int32_t giftId);
    static std::string getImagePath(GiftType type, int32_t giftId);
    std::string getImagePath() const { return getImagePath(giftType, giftId); }
    // A rune without its options.
    static std::string getRuneIconPath(RuneType type);
    // With the count behind it if there are several, on a line of its own if wanted.
    std::string getName(bool lineBreak) const;
    static bool isGem(GiftType type);
    // What the item awakens, if it is an awakening item.
    const CharacterAwaken* getCharacterAwaken() const;
};

// What an evolution item can be had for.
class ExchangeEvolutionItem {
public:
    int32_t itemId = 0;
    int32_t exchangeItemId = 0;
    int32_t exchangeItemCount = 0;
    int32_t coin = 0;

    void read(const VariantMap& row, const Data& data);
};

// A gacha that is paid with an item.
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

// Items, rewards and what is traded for them.
class ItemTables {
public:
    const Item* findItemById(int32_t itemId) const { return _itemIndex.find(itemId); }
    std::vector<const Item*> findItemPtrListByPurposeType(Item::PurposeType type, bool onlyValidNow) const;
    const Item* findItemByPurposeTypeAndRarityType(Item::PurposeType type, int32_t rarityType) const;

    // The last row of the group.
    const Reward* findReward(int64_t rewardGroupId) const { return _rewardIndex.findLast(rewardGroupId); }
    // The last row of the group first.
    std::vector<const Reward*> findRewards(int64_t rewardGroupId) const { return _rewardIndex.find(rewardGroupId); }

    const ExchangeEvolutionItem* findExchangeEvolutionItem(int32_t itemId) const;
    const std::vector<OtherGacha>& getOtherGachas() const { return _otherGachas; }
    const OtherGacha* findOtherGachaById(int32_t priceItemId) const;

protected:
    std::vector<Item> _items;
    std::vector<Reward> _rewards;
    std::vector<OtherGacha> _otherGachas;
    std::vector<ExchangeEvolutionItem> _exchangeEvolutionItems;
    UniqueIndex<int32_t, Item> _itemIndex;
    GroupIndex<int64_t, Reward> _rewardIndex;
};

}  // namespace talvek::parameter::master
