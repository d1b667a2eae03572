#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/parameter/user/HomeRecords.h"
#include "engine/base/Variant.h"

namespace talvek {

namespace parameter::master {
class Goods;
}

namespace appdata {

// What the home screen advertises and announces, and what of it the player has seen already.
class Promotions {
public:
    using Goods = parameter::master::Goods;

    Promotions();
    ~Promotions();
    Promotions& operator=(Promotions&& other);

    // --- Advertised goods, the most important one last.

    // Adds those that are not there yet. A special one goes its own way.
    void setAppealGoodsParams(const std::vector<VariantValue>& values);
    const std::vector<std::unique_ptr<Goods>>& getAppealGoodsList() const { return _appealGoodsList; }
    void setSpecialGoodsParam(const VariantMap& map);
    const std::shared_ptr<Goods>& getSpecialGoods() const { return _specialGoods; }
    void dropSpecialGoods() { _specialGoods.reset(); }
    // The most important one whose time has not run out; the last one if all have; null without any.
    Goods* getTopPriorityAppealGoodsParam() const;
    // The most important one that was not shown yet, or null.
    Goods* getUnreadTopPriorityAppealGoodsParam() const;
    // The last one was shown.
    void eraseTopPriorityAppealGoodsParam();
    void eraseAppealGoodsParam(int goodsId);
    void eraseExpiredAppealGoodsParam();
    void recordShowedGoodsId(int goodsId);
    // All of them, the special one too: the server names anew what can still be bought.
    void forgetOffers();

    // --- The operators' notices.

    // `onGivenUp` comes in place of `done` when the player has closed the error.
    void updateInformations(const std::function<void()>& done, const std::function<void()>& onGivenUp);
    // The latest answer that had any.
    const VariantValue& getInformations() const { return _informations; }

    // --- Announcements that the player hasn't seen, the next one first.

    void setHomePopup(const std::vector<VariantValue>& values);
    std::vector<parameter::user::HomePopup>& getHomePopups() { return _homePopups; }
    // This one has been shown.
    void saveMaxHomePopupId(int id);

private:
    std::vector<std::unique_ptr<Goods>> _appealGoodsList;
    std::shared_ptr<Goods> _specialGoods;
    VariantValue _informations;
    int64_t _informationsUpdatedAt = 0;
    std::vector<parameter::user::HomePopup> _homePopups;
};

}  // namespace appdata

}  // namespace talvek
