#pragma once

#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/shop/ShopTabs.h"

namespace engine {
class TableView;
}

namespace talvek::parts {

class GoodsList;
class TabShopContent;

// The shop: a tab for each kind of goods, and the way from a tap on goods to their purchase. After each purchase a new
// one takes its place.
class PopupShop : public PopupFrame {
public:
    using ShopType = parameter::master::ShopType;
    using Goods = parameter::master::Goods;

    // Not yet opened. For a player without a birthday it is the question for it, which leads on to the shop.
    static PopupFrame* create(ShopType shopType, const Callback& onClosed);
    bool init(ShopType shopType, const Callback& onClosed);
    // Not while a new one takes its place: that one calls it then.
    void setCloseCallback(Callback callback) override { _onClosed = std::move(callback); }
    bool onBackKeyEventRecieved() override;

private:
    void didOpen() override;
    void didClose() override;
    void setMoney();
    void callGoodsList();
    void makeTabs();
    SceneNode* setupTab(TabShopContent* reused, int index);
    void makeMainContent(const std::vector<int>& bannerIds);
    void selectTab(ShopType shopType);
    void showPayableIfNeed();
    // The first tab when there is none of that type; null without tabs.
    const ShopTab* getTabInfo(ShopType shopType) const;

    // In PopupShopPurchase.cpp.
    void onGoodsTouched(const api::ShopInfoResponse* entry);
    void doPurchaseProcess(const api::ShopInfoResponse* entry);
    void buy(const Goods& goods);
    void buyWithCurrency(const Goods& goods);
    void showPurchased(const Goods& goods, bool hasSentGifts);
    void showRefusal(const Goods& goods);
    void refresh();
    void leaveAfterLoss();

    Callback _onClosed;
    ShopType _shopType = ShopType::DEFAULT;
    std::vector<ShopTab> _tabs;
    engine::TableView* _tabTable = nullptr;
    GoodsList* _goodsList = nullptr;
    // The store has the word; a new shop follows.
    bool _isPaying = false;
};

}  // namespace talvek::parts
