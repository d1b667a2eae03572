/*
 * Asks for one text and hands it to decideButtonCallback. The right button starts disabled, and
 * each entry passes through onTextEntered, which tidies the text, shows it and enables the button
 * only if something is left.
 */
#include "app/parts/popup/PopupGenericTextInput.h"

#include "engine/text/Label.h"
#include "engine/widget/ControlButton.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

bool PopupGenericTextInput::init() {
    constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/popup/PopupGenericTextInput.ccbi";
    constexpr auto DISABLED_IMAGE = "2d/common/01_btn/common_btn_sub_m_g_w226.png";
    if (!PopupTextInput::init(ButtonNum::Two, LAYOUT_FILE_PATH, "_textLabel", "_textPlaceSprite")) return false;
    _explainLabel = content()->getVariableAs<Label*>("_explainLabel");
    if (!ASSERTED(_explainLabel)) return false;

    setButton(ButtonType::Left, ButtonSprite::Close);
    setButton(ButtonType::Right, ButtonSprite::Search);
    if (auto* const button = dynamic_cast<engine::ControlButton*>(getButton(ButtonType::Right)))
        button->setBackground(Control::State::Disabled, DISABLED_IMAGE);
    setButtonEnabled(ButtonType::Right, false);
    setButtonCallback(ButtonType::Right, [this](PopupFrame*) {
        const std::string entered = text();
        // A forbidden text leaves the popup open for another try, and the callback is not called.
        if (refuseForbidden(entered)) return;
        call(decideButtonCallback, entered);
        close();
    });
    return true;
}

void PopupGenericTextInput::setExplainLabelSize(int fontSize) { _explainLabel->setFontSize(float(fontSize)); }

void PopupGenericTextInput::onTextEntered(const std::string& text) {
    // Trimmed before it is cut, so spaces in front do not use up the length. A text of spaces
    // alone becomes empty and disables the button.
    std::string entered = StringUtil::trim(text);
    if (_keyboard.maxLength > 0) entered = StringUtil::resize(entered, _keyboard.maxLength);
    _textLabel->setString(entered);
    setButtonEnabled(ButtonType::Right, !entered.empty());
}

}  // namespace talvek::parts
