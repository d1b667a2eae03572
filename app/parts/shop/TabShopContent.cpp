/*
 * Shows one tab of the shop with its icon, its sale badge and its active or inactive look. The
 * state is kept in _param, which setup copies and the tap listener hands back as it is at the time
 * of the tap. Owners change _param and call apply, or setActiveState for the look alone.
 */
#include "app/parts/shop/TabShopContent.h"

#include "app/parts/cell/TapListener.h"
#include "app/parts/shop/GoodsState.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

// By shop type, from the first on.
constexpr int ICONS[] = {1, 2, 3, 4, 6, 5};
constexpr float INACTIVE_SHIFT = 14;

}  // namespace

TabShopContent* TabShopContent::create() {
    return dynamic_cast<TabShopContent*>(createFromFile("ccbi/parts/shop/TabShopContent.ccbi"));
}

void TabShopContent::setup(const ViewParam& param, const std::function<void(const ViewParam&)>& onTapped) {
    // Remembers the unshifted position. A second setup of an inactive tab would take the shifted
    // one as its base and move it 14 further.
    _baseX = getPositionX();
    _param = param;
    addTapListener(this, [this, onTapped](Touch*) { call(onTapped, _param); });
    apply();
}

void TabShopContent::apply() {
    setActiveState(_param.isActive);
    const bool isSale = _param.saleType != parameter::master::SaleType::NONE;
    showMembers(this, isSale, {"_specialGoodsSprite"});
    if (isSale) setSpriteTexture("_specialGoodsSprite", getShopSaleTypeTexture(_param.saleType));
    // Types count from 1 here, so type 5 gets icon 6. A type of 0 wraps to a huge index and fails
    // the check below.
    const size_t index = size_t(_param.shopType) - 1;
    if (ASSERTED(index < std::size(ICONS))) setSpriteTexture("_iconSprite", "2d/shop/common_shop_tabIcon_%d.png", ICONS[index]);
}

void TabShopContent::setActiveState(bool isActive) {
    _param.isActive = isActive;
    setSpriteTexture("_activeSprite", "2d/common/08_tab/common_btn_tab_m_p%s.png", isActive ? "_on" : "");
    // Counted from _baseX and not from the present position, so repeated calls don't add up.
    setPositionX(_baseX + (isActive ? 0 : INACTIVE_SHIFT));
}

}  // namespace talvek::parts
