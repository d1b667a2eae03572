#include "app/parts/home/HomePurchase.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/Loading.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/shop/PopupRegisterBirthday.h"
#include "app/parts/shop/ShopHelper.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/platform/StoreManager.h"

namespace talvek::parts {

using parameter::master::Goods;

namespace {

constexpr int BEFORE_THE_SCENE = -1;

bool hasBirthday() { return player().birthday != 0; }

}  // namespace

void withBirthday(const std::function<void()>& action) {
    if (hasBirthday()) return action();
    PopupFrame* const question = PopupRegisterBirthday::create([action] {
        if (hasBirthday()) action();
    });
    if (question) question->open();
}

void buyInStore(PopupFrame* confirmation, const Goods& goods, std::function<void(bool)> onFinished) {
    const auto* const product = rules().findProductById(goods.priceItemId);
    if (!product) {
        confirmation->close();
        return call(onFinished, false);
    }

    Loading::show();
    // Not the popup's listener: the back key may close the confirmation while the store is at work.
    EventDispatcher* const dispatcher = Engine::getInstance()->dispatcher();
    const auto onStoreEnd = [dispatcher, close = confirmation->closer(), goods, onFinished](Event* event) {
        Loading::remove();
        doCommonPaymentProcess(event, goods, [onFinished, wasSold = isSold(event)] { call(onFinished, wasSold); });
        close();
        dispatcher->removeAll(CUSTOM_EVENT_KEY_FINISH_PURCHASE);
    };
    dispatcher->add(CustomListener::create(CUSTOM_EVENT_KEY_FINISH_PURCHASE, onStoreEnd), BEFORE_THE_SCENE);
    StoreManager::getInstance()->request(product->storeProductId);
}

void buyAppealGoods(PopupFrame* confirmation, const Goods& goods, std::function<void()> onFinished) {
    buyInStore(confirmation, goods, [id = goods.goodsId, onFinished = std::move(onFinished)](bool wasSold) {
        if (wasSold) {
            // By its id: what was offered need not be the last of the list.
            appData().recordShowedGoodsId(id);
            appData().eraseAppealGoodsParam(id);
            Engine::getInstance()->dispatcher()->dispatchAlways(KEY_RELOAD_RECOMMEND_GOODS);
        }
        call(onFinished);
    });
}

}  // namespace talvek::parts
