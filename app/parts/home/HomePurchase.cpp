/*
 * Guards and carries out purchases offered on the home screen. Offers leave the list in app data
 * either because the player may not pay their price or because they were sold, and the end of a
 * purchase is announced through an event, whether or not it succeeded.
 */
#include "app/parts/home/HomePurchase.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/shop/PopupRegisterBirthday.h"
#include "app/parts/shop/ShopHelper.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Events.h"

namespace talvek::parts {

using parameter::master::Goods;

namespace {

// A birthday of 0 stands for one not given.
bool hasBirthday() { return player().birthday != 0; }

}  // namespace

void withBirthday(const std::function<void()>& action) {
    if (hasBirthday()) return action();
    PopupFrame* const question = PopupRegisterBirthday::create([action] {
        // Asked again, because the popup can finish without a birthday having been stored.
        if (hasBirthday()) action();
    });
    if (question) question->open();
}

void dropUnpayableOffers() {
    // The ids are gathered first, so that nothing is erased from the offers while the loop walks
    // them.
    std::vector<int> ids;
    for (const auto& goods : appData().getAppealGoodsList())
        if (!isPayable(goods->price)) ids.push_back(goods->goodsId);
    for (const int id : ids) appData().eraseAppealGoodsParam(id);
}

void buyAppealGoods(PopupFrame* confirmation, const Goods& goods, std::function<void()> onFinished) {
    confirmation->close();
    // The id is copied because the store answers later, when the reference to the goods may no
    // longer hold.
    buyInStore(goods, [id = goods.goodsId, onFinished = std::move(onFinished)](bool wasSold) {
        if (wasSold) {
            // By its id: what was offered need not be the last of the list.
            appData().recordShowedGoodsId(id);
            appData().eraseAppealGoodsParam(id);
        }
        // The other goods may have become too dear.
        Engine::getInstance()->dispatcher()->dispatchAlways(event::OFFERS_CHANGED);
        call(onFinished);
    });
}

}  // namespace talvek::parts
