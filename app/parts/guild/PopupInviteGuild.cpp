/*
 * Collects an invitation message and hands it to the owner. Typed text is trimmed and limited on
 * its way into the label, and the right button turns down forbidden or empty text before it calls
 * decideButtonCallback. Nothing here closes the popup after that call.
 */
#include "app/parts/guild/PopupInviteGuild.h"

#include "engine/text/Label.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

bool PopupInviteGuild::init() {
    constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/popup/PopupInviteGuild.ccbi";
    constexpr int MAX_LENGTH = 60;
    if (!PopupTextInput::init(ButtonNum::Two, LAYOUT_FILE_PATH, "_textLabel", "_textPlaceSprite")) return false;
    setLocalZOrder(Z_ORDER_TOP);
    setTitle("권유 확인");
    _textLabel->setString("우리 길드에 오지 않으실래요?\n함께 즐겁게 힘냅시다.");
    // onTextEntered() cuts to this same limit, so the keyboard and the label agree on the length.
    _keyboard.maxLength = MAX_LENGTH;

    setButton(ButtonType::Left, ButtonSprite::No);
    setButton(ButtonType::Right, ButtonSprite::Yes);
    setButtonCallback(ButtonType::Right, [this](PopupFrame*) {
        const std::string message = text();
        if (refuseForbidden(message)) return;
        if (message.empty()) return refuse("권유문을 입력해 주세요");
        call(decideButtonCallback, message);
    });
    return true;
}

void PopupInviteGuild::setUserName(const std::string& name) {
    content()->setLabelText("_explainLabel", name + " 님을\n길드에 권유하겠습니까?");
}

void PopupInviteGuild::onTextEntered(const std::string& text) {
    _textLabel->setString(StringUtil::resize(StringUtil::trim(text), _keyboard.maxLength));
}

}  // namespace talvek::parts
