/*
 * Makes a text plain enough to show: it replaces broken bytes and control characters, limits the
 * length in letters and shortens what is too high for its label. `setPlayerText` finds the longest
 * beginning that fits by trying lengths on the label itself. The popups here show their text with
 * colouring turned off.
 */
#include "app/parts/common/PlayerText.h"

#include <algorithm>

#include "app/parts/popup/base/PopupUtil.h"
#include "engine/text/Label.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/platform/Device.h"
#include "lib/platform/Platform.h"

namespace talvek::parts {

namespace {

constexpr int NAME_LENGTH = 12;
// More than any box holds.
constexpr int LONGEST_TEXT = 200;
constexpr auto ELLIPSIS = "…";

// From the first byte of a UTF-8 letter: 0xea, as in "가", gives 3. It doesn't check the byte;
// `toPlainText` does.
size_t sequenceLength(unsigned char first) { return first < 0x80 ? 1 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : 4; }

std::string withoutBreaks(std::string text) {
    std::replace(text.begin(), text.end(), '\n', ' ');
    return text;
}

// The popup is made with an empty text, so the real one first arrives when colouring is off.
PopupFrame* withPlainText(PopupFrame* popup, const std::string& text) {
    popup->setColoringEnabled(false);
    popup->setDetailText(text);
    return popup;
}

}  // namespace

std::string toPlainText(const std::string& text, int maxLength) {
    std::string plain;
    for (size_t at = 0; at < text.size() && maxLength > 0; --maxLength) {
        const auto first = static_cast<unsigned char>(text[at]);
        const std::string letter = text.substr(at, sequenceLength(first));
        const bool isValid = first < 0x80 || StringUtil::resize(letter, 2) == letter;
        const bool isControl = first < ' ' && first != '\n';
        plain += !isValid ? "?" : isControl ? " " : letter;
        // After a broken sequence go on by one byte, not by the guessed length, so that a good
        // letter right behind it isn't lost.
        at += isValid ? letter.size() : 1;
    }
    return plain;
}

std::string toPlainName(const std::string& name) { return withoutBreaks(toPlainText(name, NAME_LENGTH)); }

void setPlayerText(const BuilderNode* layout, const char* member, const std::string& text, int lines) {
    auto* const label = layout->getVariableAs<Label*>(member);
    if (!label) return reportMissingMember(layout, member);
    const auto heightWith = [label](const std::string& shown) {
        label->setString(shown);
        return label->getContentSize().height;
    };
    // For 3 lines it is three ellipses, one below the other; its height is the limit.
    std::string fullBox = ELLIPSIS;
    for (int line = 1; line < lines; ++line) fullBox += std::string("\n") + ELLIPSIS;
    const float height = heightWith(fullBox);

    std::string plain = toPlainText(text, LONGEST_TEXT);
    if (lines == 1) plain = withoutBreaks(plain);
    label->setBreakAnywhere(true);
    // Measuring has already put the text into the label.
    if (heightWith(plain) <= height) return;
    // `fitting` letters fit and `tooLong` don't; each try halves the gap, with 100 first, then 50
    // or 150.
    int fitting = 0, tooLong = LONGEST_TEXT;
    while (tooLong - fitting > 1) {
        const int length = (fitting + tooLong) / 2;
        (heightWith(toPlainText(plain, length) + ELLIPSIS) <= height ? fitting : tooLong) = length;
    }
    // The last try may have been one that was too high.
    label->setString(toPlainText(plain, fitting) + ELLIPSIS);
}

PopupFrame* showPlainMessage(const std::string& text, PopupFrame::Callback onClosed) {
    return withPlainText(PopupUtil::showTextPopup(localized(Localized::CONFIRM), "", std::move(onClosed)), text);
}

PopupFrame* showPlainQuestion(const std::string& text, PopupFrame::ButtonCallback onYes) {
    return withPlainText(PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "", std::move(onYes)), text);
}

void copyToClipboard(const std::string& text) {
    Platform::getInstance()->device()->copyText(text);
    showPlainMessage("복사했습니다.");
}

}  // namespace talvek::parts
