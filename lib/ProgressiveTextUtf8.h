#pragma once

#include <string>

#include "engine/base/Text.h"
#include "lib/Names.h"
#include "lib/ProgressiveNumber.h"

namespace talvek {

// A text that types itself out: the number is how many of its UTF-16 units show. Its owner lets the time pass.
struct ProgressiveTextUtf8 : ProgressiveNumber<float> {
    std::u16string text;

    // From nothing to the whole text.
    void type(const std::string& utf8, float lettersPerSecond) {
        utf8ToUtf16(utf8, text);
        start(0, float(text.size()), float(text.size()) / lettersPerSecond);
    }

    // What shows now. A letter of two units waits for its second.
    std::string getText() const {
        const size_t count = value() > 0 ? size_t(value()) : 0;
        std::string shown;
        if (!utf16ToUtf8(text.substr(0, count), shown) && count > 0) utf16ToUtf8(text.substr(0, count - 1), shown);
        return shown;
    }
};

}  // namespace talvek
