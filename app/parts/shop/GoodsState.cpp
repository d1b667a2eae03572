/*
 * Works out from an entry's limit, purchase record and term whether goods can be had, and draws
 * what all shop cells have in common. The limit functions build on each other: the time to the
 * reset decides whether past purchases count, the count decides whether goods are buyable, and
 * that decides the lock in setShopCellParameter. Cells call the same functions again to refine
 * their state, so a changed rule here reaches both.
 */
#include "app/parts/shop/GoodsState.h"

#include <cmath>

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/event/Touch.h"
#include "lib/Assert.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

constexpr float SWIPE_DISTANCE = 3;
constexpr float CHARACTER_SCALE = 0.7f;

void showPicture(Sprite* sprite, const master::Goods& goods) {
    // Goods of a trainer skill skip the reward lookup; without a picture of their own the sprite
    // keeps its texture.
    const master::Reward* const first = goods.getTrainerSkill() ? nullptr : rules().findReward(goods.rewardGroupId);
    sprite->removeAllChildren();
    // Set before the return below, so that a character is also scaled when the goods bring their
    // own picture.
    if (first && first->giftType == master::GiftType::CHARACTER) sprite->setScale(CHARACTER_SCALE);
    if (!goods.imagePath.empty()) return sprite->setTexture(goods.getImagePath());
    if (!first || first->giftType != master::GiftType::ITEM || !first->getItem()) return;

    gui::util::setupItemSprite(sprite, first->getItem());
    const master::CharacterAwaken* const awaken = first->getCharacterAwaken();
    if (awaken && awaken->awakenLimitCharacterId != 0) sprite->setScale(CHARACTER_SCALE);
}

}  // namespace

int64_t getSecondsUntilReset(const api::ShopInfoResponse& entry) {
    // Without a purchase the answer is 0, which callers take as a reset that is already past.
    return entry.purchase ? UnixTime::getInstance()->getRemainingSecondsFrom(entry.purchase->resetDatetime) : 0;
}

int getBuyableCount(const api::ShopInfoResponse& entry) {
    const int type = entry.goods->purchaseLimitType;
    if (type <= LIMIT_NONE || type > LIMIT_APPEAL) return 0;
    // Purchases count until the reset, except under LIMIT_FOR_EVER, where the reset is ignored.
    // With a limit of 3 and 2 bought, 1 is left before the reset and 3 after it.
    const bool counts = entry.purchase && (type == LIMIT_FOR_EVER || getSecondsUntilReset(entry) > 0);
    // LIMIT_ONCE and LIMIT_APPEAL allow one purchase, whatever purchaseLimitValue holds.
    const int limit = type >= LIMIT_ONCE ? 1 : entry.goods->purchaseLimitValue;
    return limit - (counts ? entry.purchase->count : 0);
}

bool isBuyable(const api::ShopInfoResponse& entry) {
    // LIMIT_NONE needs its own test because its count is 0 as well. A type above LIMIT_APPEAL also
    // counts 0 and so can't be bought.
    return entry.goods->purchaseLimitType == LIMIT_NONE || getBuyableCount(entry) > 0;
}

bool isSpecialSetBoughtStatus(const api::ShopInfoResponse& entry) {
    if (entry.goods->goodsType == SPECIAL_SET) return entry.goods->remainingCount > 0;
    return entry.goods->goodsType == STEP_UP_PACKAGE && entry.purchase;
}

bool isTermOver(const master::Goods& goods) {
    // The second of the end already counts as over; goods without an end are never over.
    return goods.remainingTermEnd && *goods.remainingTermEnd <= UnixTime::getInstance()->getUnixTime();
}

std::string getShopSaleTypeTexture(master::SaleType type) {
    ASSERTED(type == master::SaleType::SALE);
    return "2d/shop/shop_icon_sale.png";
}

std::string getRemainingTimeText(int64_t seconds) { return "남은" + StringUtil::timeToString(seconds, true, true); }

bool isSwiped(const Touch* touch) {
    const Vec2 way = touch->location() - touch->start();
    // Each axis is judged alone: a move by (3, 3) is still a tap, one by (4, 0) is a swipe.
    return std::abs(way.x) > SWIPE_DISTANCE || std::abs(way.y) > SWIPE_DISTANCE;
}

void setShopCellParameter(BuilderNode* cell, const api::ShopInfoResponse& entry) {
    const master::Goods& goods = *entry.goods;
    // Ordinary cells are never on sale, and have no badge.
    if (goods.isSale() && cell->getVariable("_saleSprite"))
        cell->setSpriteTexture("_saleSprite", getShopSaleTypeTexture(goods.saleType));
    showPicture(cell->getVariableAs<Sprite*>("_goodsSprite"), goods);
    cell->setLabelText("_titleLabel", goods.name);
    cell->setLabelText("_priceLabel", "%d", goods.price);

    const bool isMoney = goods.priceType == master::PriceType::MONEY;
    showMembers(cell, isMoney, {"_unitLabel"});
    showMembers(cell, !isMoney, {"_unitSprite"});
    if (isMoney)
        cell->setLabelText("_unitLabel", goods.priceTypeToString());
    else
        cell->setSpriteTexture("_unitSprite", goods.getPriceImagePath());

    const int count = getBuyableCount(entry);
    // Unlimited and sold-out goods both count 0 and show no number; the lock below tells them
    // apart.
    cell->setLabelText("_stockLabel", count > 0 ? format("앞으로  %d회", count) : "");
    showMembers(cell, !isBuyable(entry), {"_lockNode"});
}

}  // namespace talvek::parts
