#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Color.h"
#include "engine/text/Label.h"
#include "lib/Names.h"

namespace talvek {

// Texts with coloured words, written "<red:word>", and labels that are typed letter by letter.
class LabelUtil {
public:
    struct ColoringText {
        // Without the tags, once in each encoding.
        std::string text;
        std::u16string textUtf16;
        // Where a colour begins, in `textUtf16`, and its name. It lasts until the next one.
        std::vector<std::pair<int, std::u16string>> colorIndex;
    };
    using Colors = std::map<std::u16string, Color3B>;

    // The first ">" closes a tag; there is no nesting. A tag without a colour's name only lets the conversion at its
    // words. Null for an empty text.
    static std::unique_ptr<ColoringText> getColoringText(const std::string& text);
    // Colours by name: "default" is the caller's, the others are fixed unless `overrides` has them. Unknown names are
    // drawn in the default colour. The label loses its children.
    static void setColoringString(Label* label, const ColoringText* text, const Color3B& defaultColor,
                                  const Colors& overrides = {});
    static void setColoringStringDirect(Label* label, const std::string& text, const Color3B& defaultColor,
                                        const Colors& overrides = {});
    // One for the whole game: may rewrite what stands in a tag.
    static void setTagStringConvert(std::function<void(std::u16string&)> convert);

    // Shows the first letters only, counted in UTF-16 units, or as many as the given text has.
    static void setVisibleCharLength(Label* label, int length);
    static void setVisibleCharLengthWithString(Label* label, const std::string& text);

    static Label* createLabelOnTheButton(const char* text, int size);
};

}  // namespace talvek
