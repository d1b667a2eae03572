/*
 * Fills a shop offer from an answer of the server and works out what the shop shows of it: price,
 * term, contents and pictures. The answer brings only ids and numbers for the currency and the
 * rewards, so their names, pictures and amounts are fetched from the rules at each call and not
 * kept. The rules must therefore be loaded before these methods are used, whereas `read` does
 * without them.
 */
#include "app/parameter/master/Goods.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "lib/Assert.h"
#include "lib/TimeText.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::master {

namespace {

constexpr auto WON = "₩";

// The item that stands for a currency; null for what is no item.
const Item* currencyItem(PriceType type) {
    // Paid and free gems share one item. A kind that ends in `default` has no item, so callers
    // must deal with it before they ask, as they do for money.
    switch (type) {
        case PriceType::GACHA_TICKET: {
            const auto tickets = rules().findItemPtrListByPurposeType(Item::PurposeType::GACHA_TICKET, false);
            return tickets.empty() ? nullptr : tickets.front();
        }
        case PriceType::PAID_GEM:
        case PriceType::GEM: return rules().findItemById(Item::GEM_ID);
        case PriceType::COIN: return rules().findItemById(Item::COIN_ID);
        case PriceType::PVP_POINT: return rules().findItemById(Item::PVP_POINT_ID);
        case PriceType::TRAINER_POINT: return rules().findItemById(Item::TRAINER_POINT_ID);
        default: return nullptr;
    }
}

template <class Test>
int32_t countRewards(const std::vector<const Reward*>& rewards, Test test) {
    // Adds up amounts, not rows: 50 gems, 3 tickets and 10 gems give 60 for a test on gems, and 0
    // when nothing passes.
    int32_t count = 0;
    for (const Reward* reward : rewards)
        if (test(reward->giftType)) count += reward->count;
    return count;
}

}  // namespace

void Goods::read(const VariantMap& map) {
    goodsId = map.at("gi").asInt();
    goodsType = map.at("gt").asInt();
    shopType = ShopType(map.at("sht").asInt());
    displayId = map.at("di").asInt();
    name = map.at("gn").asString();
    detail = map.at("c").asString();
    purchaseLimitType = map.at("plt").asInt();
    purchaseLimitValue = map.at("plv").asInt();
    priceType = PriceType(map.at("pt").asInt());
    priceItemId = map.at("pi").asInt();
    price = map.at("p").asInt();
    rewardGroupId = map.at("rgi").asLong();
    saleType = SaleType(map.at("sat").asInt());
    imagePath = map.at("gip1").asString();
    imagePath2 = map.at("gip2").asString();
    trainerSkillId = map.at("tsi").asInt();
    stepBonusId = map.at("sbi").asInt();
    // The key may be absent, which leaves the field as it was. The server sends seconds left,
    // turned here into a point in time, so an answer has to be read when it arrives: read a minute
    // late, the term would end a minute late.
    if (map.has("rtuu")) remainingTermEnd = UnixTime::getInstance()->getSecondsAfter(map.at("rtuu").asLong());
    remainingCount = map.at("rlbc").asInt();
    endDatetime = map.at("ed").asLong();
}

std::string Goods::getPriceImagePath() const {
    if (priceType == PriceType::MONEY) return WON;
    const Item* item = currencyItem(priceType);
    return ASSERTED(item) ? item->getImagePath() : "";
}

std::string Goods::priceTypeToString() const {
    // These kinds get fixed words, though a gacha ticket does have an item with a name of its own.
    switch (priceType) {
        case PriceType::GACHA_TICKET: return "뽑기 티켓";
        case PriceType::GUILD_POINT: return "길드 포인트";
        case PriceType::MONEY: return WON;
        default: break;
    }
    const Item* item = currencyItem(priceType);
    return ASSERTED(item) ? item->name : "";
}

bool Goods::isValidTerm() const {
    const int64_t now = UnixTime::getInstance()->getUnixTime();
    // Either of the two ends can keep the offer open. At 1000, ends of 1200 and 900 are valid
    // through the first, 800 and 1500 through the second. An end of exactly 1000 is over.
    if (remainingTermEnd && *remainingTermEnd > now) return true;
    // Without the second test, an offer whose own term ran out and that has no fixed end would
    // count as endless.
    if (endDatetime == 0 && !remainingTermEnd) return true;
    return endDatetime > now;
}

bool Goods::isSale() const { return saleType != SaleType::NONE && isValidTerm(); }

std::string Goods::getEndDatetimeString() const {
    if (!remainingTermEnd && endDatetime == 0) return "";
    // The offer's own term goes before the fixed end if both are set.
    return dateAndTime("%-m/%-d %H:%M까지", remainingTermEnd.value_or(endDatetime));
}

std::vector<const Reward*> Goods::getRewards() const { return rules().findRewards(rewardGroupId); }

int32_t Goods::getCount() const {
    const auto rewards = getRewards();
    // The list comes in reverse, so `back` is the first row of the group: rows A, B, C arrive as
    // C, B, A.
    return rewards.empty() ? 0 : rewards.back()->count;
}

int32_t Goods::getGemCount() const { return countRewards(getRewards(), Reward::isGem); }

int32_t Goods::getPayedGemCount() const {
    // Staff gems count as paid ones here.
    return countRewards(getRewards(), [](GiftType type) { return type == GiftType::PAID_GEM || type == GiftType::STAFF_GEM; });
}

std::string Goods::getImagePath() const {
    if (!imagePath.empty()) return imagePath;
    const auto rewards = getRewards();
    return rewards.empty() ? "" : rewards.back()->getImagePath();
}

// Falls back in steps: second picture, first picture, picture of the reward, empty text.
std::string Goods::getImagePath2() const { return !imagePath2.empty() ? imagePath2 : getImagePath(); }

const TrainerSkill* Goods::getTrainerSkill() const {
    return trainerSkillId != 0 ? rules().findTrainerSkill(trainerSkillId) : nullptr;
}

}  // namespace talvek::parameter::master
