/*
 * Builds the rows of a shop tab from its entries, in their order. Special goods get a row of their
 * own, ordinary ones are paired, and money goods that are not payable are skipped unless already
 * bought. The list ends with a notice about gems, or is replaced by a text when no cell was made.
 * Taps pass from the cells through this object to the callback given at creation.
 */
#include "app/parts/shop/GoodsList.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/shop/CellShopGoods.h"
#include "app/parts/shop/CellShopSpecialGoods.h"
#include "app/parts/shop/GoodsState.h"
#include "app/parts/shop/PurchaseLimits.h"
#include "engine/text/Label.h"
#include "engine/widget/Widget.h"
#include "lib/Korean.h"
#include "lib/cc/CustomListView.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

constexpr float MARGIN = 2, CELL_INDENT = 2;
constexpr auto FONT = "fonts/TBPGothic-U.ttf";
constexpr int NOTICE_SIZE = 10, NOTICE_LINES = 4;
constexpr float NOTICE_OVERHANG = 6, NOTICE_TOP = 20;

}  // namespace

bool GoodsList::init(SceneNode* container, const Callback& onCellTouched) {
    if (!SceneNode::init() || !ASSERTED(container)) return false;
    _listView = CustomListView::create();
    _listView->setContentSize(container->getContentSize());
    _listView->setItemMargin(MARGIN);
    // The view hangs on the container and not on this node, while the cells' callbacks use this
    // object, so it has to live as long as they can be tapped.
    container->addChild(_listView);
    _onCellTouched = onCellTouched;
    return true;
}

void GoodsList::setContainerHeight(float height) { _listView->setContentSize({_listView->getContentSize().width, height}); }

void GoodsList::setParameter(const Entries& entries) {
    const float width = _listView->getContentSize().width;
    _listView->removeAllItems();
    addHolder(_listView, {width, MARGIN});

    // The row that still has its right half free; null when the next ordinary cell must open a new
    // one.
    Widget* halfFilled = nullptr;
    for (const auto& entry : entries) {
        const master::Goods& goods = *entry->goods;
        // What he has bought still shows what it brings.
        const bool isForMoney = goods.priceType == master::PriceType::MONEY && !isSpecialSetBoughtStatus(*entry);
        // Skipping leaves halfFilled as it is, so the next ordinary goods close the gap.
        if (isForMoney && !isPayable(goods.price)) continue;

        const bool isSpecial = goods.getTrainerSkill() || goods.isSale();
        CellShopBase* const cell =
            isSpecial ? static_cast<CellShopBase*>(CellShopSpecialGoods::create()) : CellShopGoods::create();
        fillCell(cell, *entry);
        const Size size = cell->getContentSize();
        if (isSpecial) {
            addHolder(_listView, {size.width, size.height + 1})->addChild(cell);
            // Ordinary goods after a special row start a new row; filling the one above would
            // break the order of the entries.
            halfFilled = nullptr;
        } else if (halfFilled) {
            // In a list 300 wide the left cell starts at 2 and the right one at 152.
            cell->setPositionX(width / 2 + CELL_INDENT);
            std::exchange(halfFilled, nullptr)->addChild(cell);
        } else {
            cell->setPositionX(CELL_INDENT);
            halfFilled = addHolder(_listView, {2 * size.width, size.height + 1});
            halfFilled->addChild(cell);
        }
    }
    // Only the margin: nothing that the player may pay now.
    if (_listView->items().size() == 1) {
        // The margin goes too, so the empty text stands in a list without items.
        _listView->removeAllItems();
        return setEmptyText(_listView, "구입할 수 있는 상품이 없습니다.");
    }
    setNoticeItem();
    _listView->setContentOffset(_listView->minContainerOffset());
}

void GoodsList::fillCell(CellShopBase* cell, const api::ShopInfoResponse& entry) {
    cell->setParameter(entry);
    cell->_onCellTouched = [this](const api::ShopInfoResponse* touched, Touch* touch) {
        // A cell checks the touch only against its own box, which can reach beyond the visible
        // part of the list when scrolled.
        if (ASSERTED(_onCellTouched) && _listView->worldBox().contains(touch->location())) call(_onCellTouched, touched);
    };
}

void GoodsList::setNoticeItem() {
    const master::Item* const gem = rules().findItemById(master::Item::GEM_ID);
    Label* const label =
        Label::create(sentence("%s을 소비할 경우 무료부터 소비됩니다.", gem ? gem->name.c_str() : ""), FONT, NOTICE_SIZE);
    label->setTextColor(PopupFrame::TEXT_COLOR);
    const Size size(_listView->getContentSize().width + NOTICE_OVERHANG, NOTICE_LINES * label->getContentSize().height);
    label->setPosition(size.width / 2, size.height - NOTICE_TOP);
    addHolder(_listView, size)->addChild(label);
}

}  // namespace talvek::parts
