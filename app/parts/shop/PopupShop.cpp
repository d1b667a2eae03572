/*
 * Builds the shop popup and keeps its tabs, goods list and balances in step. Opening loads the
 * layout hidden and asks the server for the goods; the answer is split into tabs, from which the
 * table, the banners and the list are made before the content is shown. _shopType is the shared
 * state: it decides which tab is marked, which entries are listed and whether the spending limit
 * appears. The shop does not update its offers in place but is replaced by a new one, which takes
 * over the close callback.
 */
#include "app/parts/shop/PopupShop.h"

#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/banner/FlickableBanner.h"
#include "app/parts/shop/GoodsList.h"
#include "app/parts/shop/PopupRegisterBirthday.h"
#include "app/parts/shop/PurchaseLimits.h"
#include "app/parts/shop/TabShopContent.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Events.h"
#include "lib/StringUtil.h"
#include "lib/cc/Listen.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {
// Added to the height of the cell at index 0.
constexpr float FIRST_TAB_EXTRA = 6;
}

PopupFrame* PopupShop::create(ShopType shopType, const Callback& onClosed) {
    if (player().birthday == 0) return PopupRegisterBirthday::create(shopType, onClosed);
    return make<PopupShop>(shopType, onClosed);
}

// Only stores the parameters; the content is loaded in didOpen.
bool PopupShop::init(ShopType shopType, const Callback& onClosed) {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::Close)) return false;
    setTitle("상점");
    setCloseCallback(onClosed);
    _shopType = shopType;
    return true;
}

void PopupShop::didOpen() {
    setContent(BuilderNode::createFromFile("ccbi/parts/shop/PopupShop.ccbi"));
    // Stays hidden until the list of goods has arrived and the tabs are built.
    content()->setVisible(false);
    setMoney();
    // A receipt that is sent again after a failure is answered while this shop is open.
    listen(this, event::POSSESSIONS_CHANGED, [this](Event*) { setMoney(); });
    // An earlier payment may be settled only now, and count for what is offered here.
    listen(this, event::PURCHASE_ENDED, [this](Event*) {
        // The shop's own payment refreshes through the callback given to buyInStore. A second
        // refresh from here would open one more shop, and without _onClosed, which the first has
        // already taken.
        if (!_isPaying) refresh();
    });
    callGoodsList();
}

// Also runs for a shop that refresh has replaced. Its _onClosed is null by then, so the caller's
// callback is left to the new shop.
void PopupShop::didClose() {
    for (const char* const event : {event::GEMS_CHANGED, event::SHOP_CLOSED, event::OFFERS_CHANGED})
        Engine::getInstance()->dispatcher()->dispatchAlways(event);
    call(std::exchange(_onClosed, nullptr));
}

// While a payment runs the key counts as handled and the base class is not asked, so it does not
// close the shop.
bool PopupShop::onBackKeyEventRecieved() { return _isPaying || PopupFrame::onBackKeyEventRecieved(); }

void PopupShop::setMoney() {
    content()->setLabelText("_coinCountLabel", StringUtil::toStringWithComma(player().coin));
    // Paid and free gems are shown as one sum: 300 and 50 give 350.
    content()->setLabelText("_gemCountLabel", StringUtil::toStringWithComma(player().paidGem + player().freeGem));
    content()->setLabelText("_strengthenPointLabel", StringUtil::toStringWithComma(player().pvpPoint));
    content()->setLabelText("_trainerPointCountLabel", StringUtil::toStringWithComma(player().trainerPoint));
}

void PopupShop::callGoodsList() {
    auto* const request = api::ShopInfo::create();
    request->_onGivenUp = closer();
    request->request(whileAlive(this, [this](std::vector<int>&& bannerIds, GoodsList::Entries&& entries) {
        // The order matters: the table made by makeTabs reads _tabs, and selectTab needs both that
        // table and the list which makeMainContent creates.
        _tabs = splitIntoTabs(std::move(entries));
        makeTabs();
        makeMainContent(bannerIds);
        selectTab(_shopType);
        content()->setVisible(true);
    }));
}

void PopupShop::makeTabs() {
    SceneNode* const container = content()->getVariable("_tabContainer");
    container->setPositionX(container->getPositionX() + getMultiResolutionOffsetX());
    const auto size = [](int index) {
        return Size(TabShopContent::CELL_SIZE.width, TabShopContent::CELL_SIZE.height + (index == 0 ? FIRST_TAB_EXTRA : 0));
    };
    _tabTable = TableViewEasyLambda::create(
        container->getContentSize(), [this] { return int(_tabs.size()); }, size,
        [this](int index, SceneNode* used) { return setupTab(static_cast<TabShopContent*>(used), index); });
    _tabTable->setVerticalFillOrder(TableView::FillOrder::TopDown);
    container->addChild(_tabTable);
    const Vec2 top = _tabTable->minContainerOffset();
    // The offset is negative when the tabs are taller than the container, and only then is there
    // something to scroll. It is scaled by the place of the wanted tab: from -200, a place of 0.25
    // gives -150, while 0 keeps -200 and 1 gives 0.
    if (top.y < 0) _tabTable->setContentOffset({top.x, top.y * (1 - getTabPlace(_shopType))});
}

SceneNode* PopupShop::setupTab(TabShopContent* reused, int index) {
    const ShopTab& tab = _tabs[index];
    const TabShopContent::ViewParam param{tab.shopType == _shopType, tab.saleType, tab.shopType};
    // A reused cell keeps the tap handler from its creation. That handler takes the shop type from
    // the parameters it is called with and not from a captured index, so new parameters are
    // enough.
    if (reused) {
        reused->_param = param;
        reused->apply();
        return reused;
    }
    TabShopContent* const node = TabShopContent::create();
    node->setup(param, [this](const TabShopContent::ViewParam& tapped) { selectTab(tapped.shopType); });
    return node;
}

void PopupShop::makeMainContent(const std::vector<int>& bannerIds) {
    std::vector<const parameter::master::Banner*> banners;
    for (const int id : bannerIds) {
        const auto* const banner = rules().findBanner(id);
        // An id without master data is skipped; if no banner is left, the strip is not made at
        // all.
        if (ASSERTED(banner)) banners.push_back(banner);
    }
    if (!banners.empty()) {
        FlickableBanner* const strip = FlickableBanner::create();
        strip->setup(banners, "추천 상품");
        content()->getVariable("_bannerLocator")->addChild(strip);
    }
    _goodsList = GoodsList::create(content()->getVariable("_listLocator"), [this](const auto* entry) { onGoodsTouched(entry); });
    addChild(_goodsList);
}

void PopupShop::selectTab(ShopType shopType) {
    // Set before the cells are updated, because setupTab compares with it to mark the selected
    // tab.
    _shopType = shopType;
    for (int index = 0; index < int(_tabs.size()); ++index) _tabTable->updateCellAtIndex(index);
    showPayableIfNeed();
    if (const ShopTab* const tab = getTabInfo(shopType)) _goodsList->setParameter(tab->entries);
}

void PopupShop::showPayableIfNeed() {
    // The line with the remaining amount is for players up to the limited age, and only on the two
    // tabs named here.
    const bool isShown = getFixedAge() <= LAST_LIMITED_AGE && (_shopType == ShopType::DEFAULT || _shopType == ShopType::GEM);
    SceneNode* const line = content()->getVariable("_payableNode");
    line->setVisible(isShown);
    content()->setLabelText("_payableLabel", "이번 달의 남은 구입 가능액 %s원",
                            StringUtil::toStringWithComma(getPayablePrice()).c_str());
    const float fullHeight = content()->getVariable("_listLocator")->getContentSize().height;
    // The list gives up the height of the line while that is visible: 600 with a line of 40 leaves
    // 560.
    _goodsList->setContainerHeight(fullHeight - (isShown ? line->getContentSize().height : 0));
}

// The pointer leads into _tabs and is valid only until that is assigned again.
const ShopTab* PopupShop::getTabInfo(ShopType shopType) const {
    for (const ShopTab& tab : _tabs)
        if (tab.shopType == shopType) return &tab;
    return _tabs.empty() ? nullptr : &_tabs.front();
}

}  // namespace talvek::parts
