#pragma once

#include <functional>
#include <list>
#include <memory>
#include <optional>
#include <vector>

#include "app/parameter/master/Goods.h"
#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// Something in the shop, with what the player has bought of it.
class ShopInfoResponse {
public:
    struct Purchase {
        int32_t goodsId = 0;
        int32_t count = 0;
        // Then it doesn't count any more.
        int64_t resetDatetime = 0;
    };

    std::unique_ptr<parameter::master::Goods> goods;
    // For the shop's screens.
    bool flag = false;
    // Null when it wasn't bought.
    std::unique_ptr<Purchase> purchase;

    // Whether it teaches a skill that the player has at its highest level. Remembered.
    bool hasMaxLevelTrainerSkill() const;

private:
    mutable std::optional<bool> _hasMaxLevelTrainerSkill;
};

class ShopInfo : public ApiHttp {
public:
    using Callback = std::function<void(std::vector<int>&& bannerIds, std::list<std::unique_ptr<ShopInfoResponse>>&&)>;

    static ShopInfo* create() { return make<ShopInfo>(); }
    void request(Callback callback);
};

// Buys for what the player has in the game. Money goes through the store.
class ShopPurchase : public ApiHttp {
public:
    // Takes the seconds until it can be bought again.
    using Callback = std::function<void(int64_t remainingSeconds)>;

    static ShopPurchase* create() { return make<ShopPurchase>(); }
    void request(int goodsId, Callback callback);
};

}  // namespace talvek::api
