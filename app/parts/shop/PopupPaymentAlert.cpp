/*
 * Edits the payment alert setting in the player's key-value store. The on and off buttons only
 * change _isOn and their own pictures; the right button writes the value and closes the popup.
 * Leaving by the left button therefore keeps the stored choice.
 */
#include "app/parts/shop/PopupPaymentAlert.h"

#include "app/AppData.h"
#include "app/parts/shop/ShopHelper.h"
#include "engine/draw/Sprite.h"
#include "engine/widget/ControlButton.h"

namespace talvek::parts {

bool PopupPaymentAlert::init() {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::Two, "ccbi/parts/shop/cesa/PopupPaymentAlert.ccbi")) return false;
    setTitle("무지개석 구입 경고 설정");
    setButton(ButtonType::Left, ButtonSprite::Close);
    setButton(ButtonType::Right, Sprite::create("2d/common/btn/btn_text_register.png"));
    setButtonCallback(ButtonType::Right,
                      closing([this] { AppData::getUserKVS()->setBoolForKey(ShopHelper::KEY_PAYMENT_ALERT, _isOn); }));
    setHandler("_onButton", [this] { change(true); });
    setHandler("_offButton", [this] { change(false); });
    // A player who never chose counts as having the alert on. Going through change() lights the
    // matching button from the start.
    change(AppData::getUserKVS()->getBoolForKey(ShopHelper::KEY_PAYMENT_ALERT, true));
    return true;
}

void PopupPaymentAlert::change(bool isOn) {
    _isOn = isOn;
    const auto light = [this](const char* button, bool isLit) {
        content()->getVariableAs<engine::ControlButton*>(button)->setBackground(isLit ? "2d/common/btn/cesa_btn_on.png"
                                                                                      : "2d/common/btn/cesa_btn_off.png");
    };
    // Both are set each time, so exactly one is lit.
    light("_onButton", isOn);
    light("_offButton", !isOn);
}

}  // namespace talvek::parts
