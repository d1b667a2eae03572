/*
 * Builds the small two-button popup that offers the way to the gem shop when a payment can't be
 * made. The right button opens the shop at its GEM type, whatever was to be paid.
 */
#include "app/parts/shop/PopupShortfallToShop.h"

#include "app/parts/shop/OpenShop.h"
#include "engine/draw/Sprite.h"
#include "lib/Localized.h"

namespace talvek::parts {

bool PopupShortfallToShop::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::Two, "ccbi/parts/popup/PopupShortfallToShop.ccbi")) return false;
    setTitle(localized(Localized::CONFIRM));
    setButton(ButtonType::Left, ButtonSprite::Close);
    setButtonColor(ButtonType::Left, ButtonColor::Negative);
    setButton(ButtonType::Right, Sprite::create("2d/common/09_text/btn/common_text_btn_shop_p.png"));
    setButtonCallback(ButtonType::Right, [](PopupFrame*) { openShop(parameter::master::ShopType::GEM); });
    return true;
}

// Replaces the label's text for paid gems only; with other price types the label stays as it was.
void PopupShortfallToShop::setTextByPriceType(parameter::master::PriceType type) {
    if (type != parameter::master::PriceType::PAID_GEM) return;
    content()->setLabelText("_textLabel", "유료 무지개석이 부족하여\n뽑기를 할 수 없습니다.\n\n상점에서 구입하겠습니까?");
}

}  // namespace talvek::parts
