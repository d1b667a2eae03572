/*
 * Shows each accepted entry on the plate and hands the plate's text to the callback on OK, then
 * closes.
 */
#include "app/parts/tutorial/PopupNameEntry.h"

#include "app/AppData.h"
#include "engine/text/Label.h"
#include "lib/Localized.h"

namespace talvek::parts {

bool PopupNameEntry::init(NameCallback callback) {
    constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/popup/PopupNameEntry.ccbi";
    if (!PopupTextInput::init(ButtonNum::One, LAYOUT_FILE_PATH, "_nameLabel", "_namePlaceSprite")) return false;
    setTitle("이름 입력");
    setButton(ButtonType::Center, ButtonSprite::Ok);
    setButtonCallback(ButtonType::Center, [this, callback = std::move(callback)](PopupFrame*) {
        std::string name = text();
        // Without a name the popup stays open and the callback is not called.
        if (name.empty()) return refuse(localized(Localized::NAME_EMPTY));
        // Cuts one carriage return from the end, so the callback does not receive it.
        if (name.back() == '\r') name.pop_back();
        call(callback, name);
        close();
    });
    return true;
}

void PopupNameEntry::onTextEntered(const std::string& text) {
    const std::string name = appData().validateUserName(text);
    // A rejected entry leaves the plate as it was, with an earlier name if there is one.
    if (name.empty()) return;
    _textLabel->setString(name);
    _textLabel->setOpacity(255);
}

}  // namespace talvek::parts
