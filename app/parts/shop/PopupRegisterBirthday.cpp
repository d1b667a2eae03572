/*
 * Chains three popups: entry, confirmation, completion. No object holds the state of the flow; the
 * two possible endings and the entered text travel in the callbacks from one popup to the next.
 * Declining at the entry runs one ending, closing the completion runs the other, and going back
 * from the confirmation opens a new entry filled with the same text.
 */
#include "app/parts/shop/PopupRegisterBirthday.h"

#include "app/api/user/ApiUser.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/shop/OpenShop.h"
#include "app/parts/shop/PopupBirthdayConfirm.h"
#include "app/parts/shop/PopupPurchasePolicy.h"
#include "app/parts/shop/ShopHelper.h"

namespace talvek::parts {

namespace {

using Button = PopupFrame::ButtonType;

// What to call at the end of the flow, copied into the handlers of each popup.
struct Ends {
    PopupFrame::Callback onRegistered, onDeclined;
};

// Declared ahead because the entry and the confirmation lead to each other.
PopupFrame* createEntry(const Ends& ends, const std::string& birthday);

void showComplete(const Ends& ends) {
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::VerySmall, PopupFrame::ButtonNum::One);
    popup->setDetailText("생년월일 등록이 완료되었습니다.");
    popup->setButton(Button::Center, PopupFrame::ButtonSprite::Confirm);
    popup->setButtonCallback(Button::Center, PopupFrame::closing(ends.onRegistered));
    openOnTop(popup);
}

void showConfirmation(const Ends& ends, const std::string& birthday) {
    PopupFrame* const popup = PopupBirthdayConfirm::create(birthday);
    popup->setButtonCallback(Button::Left, PopupFrame::closing([ends, birthday] { openOnTop(createEntry(ends, birthday)); }));
    // The server's answer comes later and this uses the popup, hence the tie to its life.
    const auto complete = whileAlive(popup, [popup, ends] {
        showComplete(ends);
        popup->close();
    });
    popup->setButtonCallback(Button::Right, [birthday, complete](PopupFrame*) {
        api::RegisterBirthday::create()->request(birthday, [complete](int64_t time) {
            // Stored outside of `complete`, so it does not depend on the popup still being there,
            // and before it, because PopupShop::create leads back to this flow as long as the
            // birthday is 0.
            player().birthday = time;
            complete();
        });
    });
    openOnTop(popup);
}

PopupFrame* createEntry(const Ends& ends, const std::string& birthday) {
    auto* const popup = PopupPurchasePolicy::create(PopupPurchasePolicy::State::RegisterBirthday);
    if (!popup) return nullptr;
    popup->setBirthday(birthday);
    popup->_onCloseButtonTouched = PopupFrame::closing(ends.onDeclined);
    popup->_onRegisterButtonTouched = [popup, ends](const std::string& entered) {
        showConfirmation(ends, entered);
        popup->close();
    };
    return popup;
}

}  // namespace

PopupFrame* PopupRegisterBirthday::create(const std::function<void()>& onDone) { return createEntry({onDone, onDone}, ""); }

// The two endings differ: a registration hands `onDone` to the shop, declining calls it directly.
PopupFrame* PopupRegisterBirthday::create(parameter::master::ShopType shopType, const std::function<void()>& onDone) {
    return createEntry({[shopType, onDone] { openShop(shopType, onDone); }, onDone}, "");
}

}  // namespace talvek::parts
