/*
 * Decodes percent escapes in a single pass; decoded characters are not examined again, so "%2541"
 * gives "%41".
 */
#include "engine/base/Url.h"

#include <cctype>
#include <cstdint>

namespace engine {

std::string percentDecoded(const std::string& text) {
    std::string result;
    for (size_t i = 0; i < text.size(); i++) {
        // The cast matters: `isxdigit` must not get a negative char.
        if (text[i] == '%' && i + 2 < text.size() && std::isxdigit(uint8_t(text[i + 1])) && std::isxdigit(uint8_t(text[i + 2]))) {
            result += static_cast<char>(std::stoi(text.substr(i + 1, 2), nullptr, 16));
            i += 2;
        } else {
            result += text[i];
        }
    }
    return result;
}

}  // namespace engine
