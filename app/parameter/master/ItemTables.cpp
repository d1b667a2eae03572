/*
 * Reads items, rewards and item trades from master data and works out how a reward is shown. A
 * reward is only a gift type, an id and a count, and the type decides which table the id belongs
 * to. Name, picture and rarity are therefore resolved through `rules()` on every call, with
 * currencies mapped to fixed items first. Nothing is cached in the reward, so the master data has
 * to be loaded before these methods are used. The table lookups at the end filter the stored rows
 * directly.
 */
#include "app/parameter/master/ItemTables.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::master {

namespace {

// Below the 0 that an item's rarity starts with, so that a gift without rarity stays distinct from
// one of rarity 0.
constexpr int32_t NO_RARITY = -1;

// The item that stands for a currency; 0 for other gifts.
int32_t currencyItemId(GiftType type) {
    switch (type) {
        case GiftType::FIRST_ENERGY: return Item::FIRST_ENERGY_ID;
        case GiftType::SECOND_ENERGY: return Item::SECOND_ENERGY_ID;
        case GiftType::PVP_POINT: return Item::PVP_POINT_ID;
        case GiftType::COIN: return Item::COIN_ID;
        case GiftType::TRAINER_POINT: return Item::TRAINER_POINT_ID;
        // The 0 also covers gems and plain items, which have their own item id in the reward;
        // callers have to test for it before they look up an item.
        default: return 0;
    }
}

}  // namespace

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

// The item's own path wins, and items of other purposes return it even when it is empty. An
// awakening item without a path goes from its id to the awakening row, from there to the
// character, and takes that character's button picture. If either row is missing the result is an
// empty path.
std::string Item::getImagePath() const {
    if (!imagePath.empty() || purposeType != PurposeType::AWAKENING) return imagePath;
    const CharacterAwaken* awaken = rules().findCharacterAwaken(itemId);
    const Character* character = awaken ? rules().findCharacterById(awaken->awakenLimitCharacterId) : nullptr;
    return character ? character->btnImagePath : "";
}

void Item::doUnique(std::vector<const Item*>& items) {
    // `std::unique` only removes neighbours, so equal ids have to be brought together first: 3, 1,
    // 3 becomes 1, 3, 3 and then 1, 3. The original order is lost, and the pointers must not be
    // null because both steps read the id through them.
    std::sort(items.begin(), items.end(), [](const Item* a, const Item* b) { return a->itemId < b->itemId; });
    const auto same = [](const Item* a, const Item* b) { return a->itemId == b->itemId; };
    items.erase(std::unique(items.begin(), items.end(), same), items.end());
}

const Item* Reward::getItem(GiftType type, int32_t giftId) {
    switch (type) {
        case GiftType::ITEM:
        case GiftType::PAID_GEM:
        case GiftType::STAFF_GEM:
        case GiftType::FREE_GEM:
        case GiftType::USED_ITEM:
        // These types carry a real item id, so gems are found by the reward's own id and not by
        // `GEM_ID`.
        case GiftType::BONUS_GEM: return rules().findItemById(giftId);
        default: break;
    }
    // For a currency the reward's id is ignored: a COIN gift gives item 1030001 whatever its
    // `giftId` is.
    const int32_t currency = currencyItemId(type);
    return currency != 0 ? rules().findItemById(currency) : nullptr;
}

int32_t Reward::getRarityType(GiftType type, int32_t giftId) {
    // Runes and characters have to be handled before the item lookup, since their ids belong to
    // other tables and could match an unrelated item.
    if (type == GiftType::RUNE) return NO_RARITY;
    if (type == GiftType::CHARACTER) {
        const Character* character = rules().findCharacterById(giftId);
        return character ? character->rarityType : NO_RARITY;
    }
    const int32_t currency = currencyItemId(type);
    const Item* item = rules().findItemById(currency != 0 ? currency : giftId);
    return item ? item->rarityType : NO_RARITY;
}

std::string Reward::getImagePath(GiftType type, int32_t giftId) {
    // Goes through the item's own method and not its field, so that an awakening item without a
    // picture still falls back to its character.
    if (const Item* item = getItem(type, giftId)) return item->getImagePath();
    if (type == GiftType::CHARACTER) {
        const Character* character = rules().findCharacterById(giftId);
        return character ? character->btnImagePath : "";
    }
    // Anything that has no item and isn't a character is expected to be a rune. An item gift whose
    // row is missing also arrives here and ends with the empty path.
    if (ASSERTED(type == GiftType::RUNE)) {
        const Rune* rune = rules().findRuneById(giftId);
        return rune ? getRuneIconPath(rune->runeType) : "";
    }
    return "";
}

// The type is padded to four digits after the fixed 24, so type 12 gives `common_item_240012.png`.
std::string Reward::getRuneIconPath(RuneType type) { return format("2d/common/14_item/common_item_24%04d.png", int(type)); }

std::string Reward::getName(bool lineBreak) const {
    std::string name;
    if (const Item* item = getItem()) {
        name = item->name;
    } else if (giftType == GiftType::CHARACTER) {
        const Character* character = rules().findCharacterById(giftId);
        if (!character) return "";
        name = character->name;
    } else if (ASSERTED(giftType == GiftType::RUNE)) {
        const Rune* rune = rules().findRuneById(giftId);
        if (!rune) return "";
        name = rune->name;
    } else {
        return "";
    }
    // A count of 0 or 1 shows the bare name. A "Ball" with count 3 becomes "Ballx3", or "Ball" and
    // "x3" on two lines.
    return count < 2 ? name : sentence("%s%sx%d", name.c_str(), lineBreak ? "\n" : "", count);
}

bool Reward::isGem(GiftType type) {
    return type == GiftType::PAID_GEM || type == GiftType::STAFF_GEM || type == GiftType::FREE_GEM || type == GiftType::BONUS_GEM;
}

// Doesn't look at the gift type: the id is taken as an item id, so callers need to know that the
// reward is an item.
const CharacterAwaken* Reward::getCharacterAwaken() const { return rules().findCharacterAwaken(giftId); }

std::vector<const Item*> ItemTables::findItemPtrListByPurposeType(Item::PurposeType type, bool onlyValidNow) const {
    return findAll(_items, [=](const Item& item) {
        // The clock is only asked when `onlyValidNow` is set and the purpose already matches.
        return item.purposeType == type &&
               (!onlyValidNow || UnixTime::getInstance()->isValidTerm(item.startDatetime, item.endDatetime));
    });
}

const Item* ItemTables::findItemByPurposeTypeAndRarityType(Item::PurposeType type, int32_t rarityType) const {
    return findFirst(_items, [=](const Item& item) { return item.purposeType == type && item.rarityType == rarityType; });
}

const ExchangeEvolutionItem* ItemTables::findExchangeEvolutionItem(int32_t itemId) const {
    return findFirst(_exchangeEvolutionItems, [=](const ExchangeEvolutionItem& row) { return row.itemId == itemId; });
}

// Gachas are keyed by the item that pays for them; if several share it, the first row is returned.
const OtherGacha* ItemTables::findOtherGachaById(int32_t priceItemId) const {
    return findFirst(_otherGachas, [=](const OtherGacha& gacha) { return gacha.priceItemId == priceItemId; });
}

}  // namespace talvek::parameter::master
