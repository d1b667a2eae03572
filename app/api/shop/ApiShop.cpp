#include "app/api/shop/ApiShop.h"

#include <algorithm>

#include "app/parameter/SafeMap.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "lib/UnixTime.h"

namespace talvek::api {

namespace {

using parameter::master::Goods;
using Purchases = std::vector<std::unique_ptr<ShopInfoResponse::Purchase>>;

Purchases readPurchases(const VariantVector& list) {
    Purchases purchases;
    for (const VariantValue& entry : list) {
        const VariantMap& map = entry.asMap();
        purchases.push_back(std::make_unique<ShopInfoResponse::Purchase>());
        *purchases.back() = {map.at("gi").asInt(), map.at("c").asInt(),
                             UnixTime::getInstance()->getSecondsAfter(map.at("rtua").asLong())};
    }
    return purchases;
}

// Of goods that are listed twice only the first ones get it.
std::unique_ptr<ShopInfoResponse::Purchase> takePurchase(Purchases& purchases, int goodsId) {
    const auto found = std::find_if(purchases.begin(), purchases.end(),
                                    [goodsId](const auto& purchase) { return purchase && purchase->goodsId == goodsId; });
    return found != purchases.end() ? std::move(*found) : nullptr;
}

}  // namespace

bool ShopInfoResponse::hasMaxLevelTrainerSkill() const {
    if (!_hasMaxLevelTrainerSkill) {
        const parameter::master::TrainerSkill* const skill = goods->getTrainerSkill();
        _hasMaxLevelTrainerSkill = skill && player().hasMaxLevelTrainerSkill(skill->trainerSkillType, skill->trainerSkillKey);
    }
    return *_hasMaxLevelTrainerSkill;
}

void ShopInfo::request(Callback callback) {
    onAnswer({"mtpa", "bil", "pll", "gl", "usb"}, [callback = std::move(callback)](const VariantMap& answer) {
        player().monthlyTotalPurchaseAmount = answer.at("mtpa").asInt();
        std::vector<int> bannerIds;
        for (const VariantValue& id : answer.at("bil").asVector()) bannerIds.push_back(id.asInt());

        Purchases purchases = readPurchases(answer.at("pll").asVector());
        std::list<std::unique_ptr<ShopInfoResponse>> shop;
        for (const VariantValue& entry : answer.at("gl").asVector()) {
            auto item = std::make_unique<ShopInfoResponse>();
            item->goods = std::make_unique<Goods>();
            item->goods->read(entry.asMap());
            item->purchase = takePurchase(purchases, item->goods->goodsId);
            shop.push_back(std::move(item));
        }
        // All of them are in the answer.
        player().clearStepBonus();
        for (const VariantValue& entry : answer.at("usb").asVector())
            player().addStepBonus(entry.asMap().at("sbi").asInt(), entry.asMap().at("c").asInt());
        call(callback, std::move(bannerIds), std::move(shop));
    });
    ask("shop/info/get", VariantMap());
}

void ShopPurchase::request(int goodsId, Callback callback) {
    onAnswer({}, [callback = std::move(callback)](const VariantMap& answer) {
        player().setUserState(parameter::getSafeMap(answer, "us"), false);
        player().setUserMoney(parameter::getSafeMap(answer, "um"));
        call(callback, answer.at("remainingTimeUntilAvailable").asLong());
    });
    ApiHttp::request("shop/purchase", VariantMap{{"goodsId", goodsId}});
}

}  // namespace talvek::api
