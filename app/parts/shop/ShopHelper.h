#pragma once

#include <functional>
#include <optional>
#include <vector>
#include "app/parameter/master/Goods.h"
#include "app/parameter/user/Reward.h"
#include "app/parts/shop/PurchaseLimits.h"

// What a purchase does to the player, with or without a shop on the screen.

namespace talvek::parts {

struct ShopHelper {
    // In the player's store: whether a month's large payments are to be pointed out.
    static constexpr auto KEY_PAYMENT_ALERT = "ShopHelper::KEY_PAYMENT_ALERT";
};

std::vector<parameter::user::Reward> rewardMasterToUser(const std::vector<const parameter::master::Reward*>& rewards);
// The kind of the first reward of which the player can hold no more.
std::optional<parameter::master::GiftType> findOverflowingReward(const parameter::master::Goods& goods);
// Goods that were paid in the game's own currencies. True when some of it went to the gift box.
bool bookPurchase(const parameter::master::Goods& goods);
// Goods of the home screen's advertisement are advertised no more; others are left alone.
void endAppeal(const parameter::master::Goods& goods);

// Whether the store's result, which the event carries, is a sale.
bool isSold(const Event* event);
// Pays in the store, books its result and tells the player; then `onFinished` comes, in any case.
void buyInStore(const parameter::master::Goods& goods, std::function<void(bool wasSold)> onFinished);
// Books the store's result and tells the player.
void doCommonPaymentProcess(Event* event, const parameter::master::Goods& goods, const std::function<void()>& onFinished);
// Reminds of a set's daily gift on so many days from tomorrow on.
void addSpecialSetSchedule(const std::string& text, int hour, int count);

}  // namespace talvek::parts
