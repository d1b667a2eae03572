/*
 * Adds the rules for a fighter's name to the text input popup and passes an accepted name to a
 * callback. `init` gives the current name to both keyboard and label; typed text reaches the label
 * only through the checks in `onTextEntered`.
 */
#include "app/parts/character/PopupBattleCharacterNameEntry.h"

#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

bool PopupBattleCharacterNameEntry::init(const std::string& currentName, NameCallback callback) {
    constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/popup/PopupBattleCharacterNameEntry.ccbi";
    if (!PopupTextInput::init(ButtonNum::Two, LAYOUT_FILE_PATH, "_nameLabel", "_namePlaceSprite")) return false;
    setTitle("이름 변경");
    setButton(ButtonType::Left, ButtonSprite::Quit);
    setButton(ButtonType::Right, ButtonSprite::Change);
    _keyboard.text = currentName;
    _textLabel->setString(currentName);
    setButtonCallback(ButtonType::Right, [this, callback = std::move(callback)](PopupFrame*) {
        // The button can be pressed without anything typed, so an empty name is refused here too,
        // and the popup stays open.
        if (text().empty()) return refuse(localized(Localized::NAME_EMPTY));
        call(callback, std::string(text()));
        close();
    });
    return true;
}

void PopupBattleCharacterNameEntry::onTextEntered(const std::string& text) {
    // Trimmed first, so blanks alone count as empty and outer ones don't use up the limit: 8
    // characters pass, 9 are refused.
    const std::string name = StringUtil::trim(text);
    if (refuseForbidden(name)) return;
    if (name.empty()) return refuse(localized(Localized::NAME_EMPTY));
    if (StringUtil::length(name) > MAX_LENGTH) {
        std::string message = localized(Localized::NAME_TOO_LONG);
        StringUtil::replace(message, "%d", std::to_string(MAX_LENGTH));
        return refuse(message);
    }
    _textLabel->setString(name);
}

}  // namespace talvek::parts
