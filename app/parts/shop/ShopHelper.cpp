/*
 * Carries out what follows from a purchase: checks, the store's dialogue, the player's balances,
 * reports, reminders and messages. For money, buyInStore checks the limit and the product, sends
 * the request and waits for one PURCHASE_ENDED event, whose code doCommonPaymentProcess turns into
 * a message and, for a sale, into bookings. Goods paid in the game's currencies go through
 * bookPurchase instead. Both ways change the shared player data, and the monthly total raised here
 * is what isPayable reads before the next payment.
 */
#include "app/parts/shop/ShopHelper.h"

#include <ctime>
#include "app/AppData.h"
#include "app/api/gift/ApiGift.h"
#include "app/parameter/EnergyHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/Loading.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/shop/GoodsState.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Events.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/UnixTime.h"
#include "lib/adware/AdwareManager.h"
#include "lib/adware/Fox.h"
#include "lib/cc/Listen.h"
#include "lib/platform/Notification.h"
#include "lib/platform/StoreManager.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
namespace user = parameter::user;
using master::GiftType;

constexpr int PURCHASE_EVENT = 9076;
constexpr int REMINDER_ID = 1, REMINDER_HOUR = 20, REMINDER_COUNT = 3;
constexpr int MINUTE = 60, HOUR = 3600, DAY = 24 * HOUR;

// Tells whether a reward has no room. Items are judged by the sum: 990 held and 10 more exceed a
// maximum of 999. Energy is judged only by whether it is full already, not by the reward's size.
bool overflows(const master::Reward& reward) {
    switch (reward.giftType) {
        case GiftType::ITEM: {
            const user::Item* const stack = player().findItem(reward.giftId);
            // The sum is made in 64 bits so that two large counts can't overflow an int. An item
            // the player doesn't hold yet passes, whatever the count.
            return stack && int64_t(stack->count) + reward.count > stack->master->maxCount;
        }
        case GiftType::FIRST_ENERGY: return parameter::EnergyHelper::getCurrentFirstEnegry() >= player().state.maxFirstEnergy;
        case GiftType::SECOND_ENERGY:
            return parameter::EnergyHelper::getCurrentSecondEnegry() >=
                   master::configInt(master::Config::Type::MAX_SECOND_ENERGY);
        default: return false;
    }
}

// The answer to a purchase brings the new balances of these.
bool isCurrency(GiftType type) {
    return master::Reward::isGem(type) || type == GiftType::COIN || type == GiftType::PVP_POINT ||
           type == GiftType::TRAINER_POINT;
}

// An event without data counts as an error, so it can never be taken for a sale.
int codeOf(const Event* event) { return event->data ? *static_cast<const int*>(event->data) : StoreManager::Error; }

void reportSale(const master::Goods& goods) {
    const auto* const product = rules().findProductById(goods.priceItemId);
    if (goods.priceItemId == 0 || !product) return;
    // The order's id is the user's id followed by the time in seconds: user 12 at 1700000000 gives
    // "121700000000".
    const std::string order = std::to_string(player().auth.userId) + std::to_string(UnixTime::getInstance()->getUnixTime());
    AdwareManager::getInstance()->completePurchase(order.c_str(), product->storeProductId.c_str(), goods.price, "KRW");
    Fox::trackPurchase(PURCHASE_EVENT, product->storeProductId.c_str(), goods.price);
}

// Applies a confirmed sale to the local player data, so that the next limit check counts the price
// at once. Only the paid gems are added here; for a special set the reminders are scheduled anew
// and the special goods dropped.
void bookPayment(const master::Goods& goods) {
    reportSale(goods);
    player().monthlyTotalPurchaseAmount += goods.price;
    user::Reward gems;
    gems.giftType = GiftType::PAID_GEM;
    gems.count = goods.getPayedGemCount();
    if (gems.count != 0) player().saveReward(&gems);
    if (goods.goodsType != SPECIAL_SET) return;
    addSpecialSetSchedule(sentence("오늘 분의 %s을 받지 않았습니다", goods.name.c_str()), REMINDER_HOUR, REMINDER_COUNT);
    appData().dropSpecialGoods();
}

}  // namespace

// The fields are filled by position, so this line depends on their order in user::Reward.
std::vector<user::Reward> rewardMasterToUser(const std::vector<const master::Reward*>& rewards) {
    std::vector<user::Reward> converted;
    for (const master::Reward* reward : rewards) converted.push_back({reward->giftId, reward->giftType, reward->count, 0, {}});
    return converted;
}

std::optional<GiftType> findOverflowingReward(const master::Goods& goods) {
    for (const master::Reward* reward : goods.getRewards())
        if (overflows(*reward)) return reward->giftType;
    return std::nullopt;
}

// A trainer skill is learned directly and its goods' rewards are not looked at. Otherwise each
// reward takes one of three ways: it is counted as a gift, skipped as a currency, or saved to the
// player. Outside the DEFAULT shop, a character, coins and an ordinary item give one gift, nothing
// for the coins, and one saved item, and the result is true.
bool bookPurchase(const master::Goods& goods) {
    int giftCount = 0;
    if (goods.getTrainerSkill()) {
        player().addTrainerSkill(goods.trainerSkillId);
    } else {
        for (const user::Reward& reward : rewardMasterToUser(goods.getRewards())) {
            if (goods.shopType == master::ShopType::DEFAULT || reward.giftType == GiftType::CHARACTER ||
                reward.giftType == GiftType::USED_ITEM)
                ++giftCount;
            else if (!isCurrency(reward.giftType))
                player().saveReward(&reward);
        }
    }
    if (giftCount > 0) api::noteGiftsSent(giftCount);
    // Sent even if no reward was saved here, since a skill or a currency may have changed.
    Engine::getInstance()->dispatcher()->dispatchAlways(event::POSSESSIONS_CHANGED);
    return giftCount > 0;
}

void endAppeal(const master::Goods& goods) {
    if (goods.purchaseLimitType != LIMIT_APPEAL) return;
    appData().eraseAppealGoodsParam(goods.goodsId);
    Engine::getInstance()->dispatcher()->dispatchAlways(event::OFFERS_CHANGED);
}

// Each way out ends in onFinished: with false after a refusal or an unknown product, otherwise
// with the store's verdict.
void buyInStore(const master::Goods& goods, std::function<void(bool wasSold)> onFinished) {
    const auto onRefused = [onFinished] { onFinished(false); };
    // His birthday may have become known only after they were offered.
    if (!isPayable(goods.price)) return refusePayment(onRefused);
    const auto* const product = rules().findProductById(goods.priceItemId);
    if (!product) {
        PopupUtil::showTextPopup(localized(Localized::CONFIRM), "구입할 수 없는 상품입니다.", onRefused);
        return;
    }
    // First, since it ends an earlier purchase.
    StoreManager::getInstance()->request(product->storeProductId);
    Loading::show();
    // The goods are captured by value, because the event comes after this function has returned
    // and the caller's reference may be gone.
    listenOnce(event::PURCHASE_ENDED, [goods, onFinished](Event* event) {
        Loading::remove();
        if (isSold(event)) endAppeal(goods);
        // The verdict is read from the event now, as onFinished may run only when a popup closes,
        // long after the event.
        doCommonPaymentProcess(event, goods, [onFinished, wasSold = isSold(event)] { onFinished(wasSold); });
    });
}

bool isSold(const Event* event) {
    const int code = codeOf(event);
    return code == StoreManager::Purchased || code == StoreManager::Restored;
}

// An error ends here, with a popup only if the store has a message. Any other code asks for the
// gifts, but only a sale goes on to the message and the bookings.
void doCommonPaymentProcess(Event* event, const master::Goods& goods, const std::function<void()>& onFinished) {
    const int code = codeOf(event);
    if (code == StoreManager::Error) {
        const std::string& message = StoreManager::getInstance()->getErrorMessage();
        if (message.empty()) return call(onFinished);
        PopupUtil::showTextPopup(StoreManager::ERROR_TITLE, message, onFinished);
        return;
    }
    api::GiftGet::create()->request(nullptr, true);
    // Without a receipt nothing was sold.
    if (!isSold(event)) return call(onFinished);

    std::string text = "구입이 완료되었습니다.";
    if (goods.goodsType == SPECIAL_SET || goods.goodsType == STEP_UP_PACKAGE) text += "\n선물로 보내집니다.";
    // Replaces the whole text, including the line about gifts, since a restored purchase is one
    // that had been left unprocessed.
    if (code == StoreManager::Restored) text = "미처리 구입정보를 정상으로 반영했습니다.";
    PopupUtil::showTextPopup("구입완료", text, onFinished);
    bookPayment(goods);
}

// A count of 0 or less just cancels what is scheduled. Counts must not exceed REMINDER_COUNT, or
// the loop below would no longer reach them.
void addSpecialSetSchedule(const std::string& text, int hour, int count) {
    // Only the count with which they were scheduled cancels them, and it falls with the days that are left.
    for (int scheduled = 1; scheduled <= REMINDER_COUNT; ++scheduled) Notification::Local::cancelSchedule(REMINDER_ID, scheduled);
    if (count <= 0) return;
    const int64_t now = std::time(nullptr);
    const tm tomorrow = UnixTime::getInstance()->getLocalTime(now + DAY, false);
    // A day from now, corrected to the wanted hour. At 15:30:00 with hour 20 this is 86400 + 5 *
    // 3600 - 30 * 60 = 102600 seconds, which is 20:00 tomorrow; at 22:15:00 the hours turn
    // negative and it is 78300, again 20:00 tomorrow.
    const int wait = DAY + (hour - tomorrow.tm_hour) * HOUR - tomorrow.tm_min * MINUTE - tomorrow.tm_sec;
    Notification::Local::addScheduleWithCount(text, now + wait, REMINDER_ID, count);
}

}  // namespace talvek::parts
