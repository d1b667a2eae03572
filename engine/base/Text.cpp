/*
 * Converts text between encodings, between numbers and their exact decimal form, and from printf
 * patterns. The UTF converters go through single code points and build their result aside, so
 * `out` receives either the whole text or nothing. Base64 works on groups of 24 bits, three bytes
 * against four characters. `format` and `logLine` both hand their arguments to `formatList`, which
 * measures first and writes second.
 */
#include "engine/base/Text.h"

#include <charconv>
#include <cstdarg>
#include <cstdint>
#include <cstdio>

namespace engine {

namespace {

constexpr char32_t LAST_CODE_POINT = 0x10FFFF;
constexpr char BASE64[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

bool isSurrogate(char32_t point) { return point >= 0xD800 && point <= 0xDFFF; }

// The code point that begins at `at`, which moves behind it; false when there is none.
bool readUtf8(const std::string& text, size_t& at, char32_t& point) {
    const uint8_t first = uint8_t(text[at++]);
    if (first < 0x80) {
        point = first;
        return true;
    }
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    // Below 0xC2 are stray continuation bytes and the leads 0xC0 and 0xC1, which could only start
    // overlong forms; above 0xF4 the last code point is exceeded. Checking the remaining size here
    // lets the loop read without a test.
    if (first < 0xC2 || first > 0xF4 || text.size() - at < size_t(more)) return false;
    // Keeps the payload bits of the lead byte. E2 82 AC has two more bytes, so the mask is 0x0F:
    // 2, then 0x82, then 0x20AC.
    point = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        const uint8_t next = uint8_t(text[at++]);
        if ((next & 0xC0) != 0x80) return false;
        point = point << 6 | (next & 0x3F);
    }
    // Indexed by the number of further bytes; a smaller value was written longer than necessary,
    // as in E0 80 80.
    constexpr char32_t SMALLEST[] = {0, 0x80, 0x800, 0x10000};
    return point >= SMALLEST[more] && point <= LAST_CODE_POINT && !isSurrogate(point);
}

void appendUtf8(std::string& out, char32_t point) {
    if (point < 0x80) {
        out += char(point);
        return;
    }
    const int more = point < 0x800 ? 1 : point < 0x10000 ? 2 : 3;
    constexpr uint8_t LEAD[] = {0, 0xC0, 0xE0, 0xF0};
    out += char(LEAD[more] | point >> (6 * more));
    for (int i = more - 1; i >= 0; --i) out += char(0x80 | (point >> (6 * i) & 0x3F));
}

int base64Value(char c) {
    if (c >= 'A' && c <= 'Z') return c - 'A';
    if (c >= 'a' && c <= 'z') return c - 'a' + 26;
    if (c >= '0' && c <= '9') return c - '0' + 52;
    return c == '+' ? 62 : c == '/' ? 63 : -1;
}

template <class Real>
std::string shortest(Real value) {
    char text[32];
    return {text, std::to_chars(text, text + sizeof text, value).ptr};
}

}  // namespace

bool utf8ToUtf16(const std::string& text, std::u16string& out) {
    std::u16string result;
    result.reserve(text.size());
    for (size_t at = 0; at < text.size();) {
        char32_t point;
        if (!readUtf8(text, at, point)) {
            out.clear();
            return false;
        }
        if (point < 0x10000) {
            result += char16_t(point);
        } else {
            // 0xD7C0 is 0xD800 minus 0x40, which takes off the 0x10000 offset in the same step.
            // 0x1F600 becomes D83D DE00.
            result += char16_t(0xD7C0 + (point >> 10));
            result += char16_t(0xDC00 + (point & 0x3FF));
        }
    }
    out = std::move(result);
    return true;
}

bool utf16ToUtf8(const std::u16string& text, std::string& out) {
    std::string result;
    result.reserve(text.size());
    for (size_t at = 0; at < text.size(); ++at) {
        char32_t point = text[at];
        if (isSurrogate(point)) {
            // At the end of the text 0 stands in for the second half and fails the range check
            // below.
            const char32_t low = at + 1 < text.size() ? text[at + 1] : 0;
            if (point >= 0xDC00 || low < 0xDC00 || low > 0xDFFF) {
                out.clear();
                return false;
            }
            point = 0x10000 + ((point - 0xD800) << 10) + (low - 0xDC00);
            ++at;
        }
        appendUtf8(result, point);
    }
    out = std::move(result);
    return true;
}

std::string base64Encode(const void* bytes, size_t size) {
    const auto* in = static_cast<const uint8_t*>(bytes);
    std::string result;
    result.reserve((size + 2) / 3 * 4);
    for (size_t at = 0; at < size; at += 3) {
        const size_t left = size - at;
        // Absent bytes count as 0 bits, and their characters become padding: the single byte 0x4D
        // gives "TQ==".
        const uint32_t group = uint32_t(in[at]) << 16 | (left > 1 ? in[at + 1] << 8 : 0) | (left > 2 ? in[at + 2] : 0);
        result += BASE64[group >> 18];
        result += BASE64[group >> 12 & 63];
        result += left > 1 ? BASE64[group >> 6 & 63] : '=';
        result += left > 2 ? BASE64[group & 63] : '=';
    }
    return result;
}

bool base64Decode(const std::string& text, ByteBuffer& out) {
    out.clear();
    if (text.empty()) return true;
    if (text.size() % 4 != 0) return false;
    // Only the last two characters can be padding. An equals sign anywhere else has no base64
    // value and makes the decoding fail.
    const size_t padding = text[text.size() - 1] != '=' ? 0 : text[text.size() - 2] != '=' ? 1 : 2;
    ByteBuffer result(nullptr, text.size() / 4 * 3 - padding);
    size_t written = 0;
    for (size_t at = 0; at < text.size(); at += 4) {
        const size_t missing = at + 4 == text.size() ? padding : 0;
        uint32_t group = 0;
        for (size_t i = 0; i < 4; ++i) {
            const int value = i < 4 - missing ? base64Value(text[at + i]) : 0;
            if (value < 0) return false;
            group = group << 6 | uint32_t(value);
        }
        for (size_t i = 0; i < 3 - missing; ++i) result.bytes()[written++] = uint8_t(group >> (16 - 8 * i));
    }
    out = std::move(result);
    return true;
}

std::string exactText(float value) { return shortest(value); }
std::string exactText(double value) { return shortest(value); }

double exactReal(const std::string& text) {
    // `std::from_chars` accepts neither leading blanks nor a plus sign, so they are skipped first.
    const size_t start = text.find_first_not_of(" \t\r\n+");
    double value = 0;
    if (start != std::string::npos) std::from_chars(text.data() + start, text.data() + text.size(), value);
    return value;
}

std::string formatList(const char* pattern, va_list arguments) {
    va_list again;
    // The measuring pass uses up its list, so it gets a copy and the original remains for the
    // writing pass.
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, pattern, again);
    va_end(again);
    if (length <= 0) return {};
    std::string result(size_t(length), '\0');
    // The extra 1 is for the terminator, which falls on the string's own closing zero.
    std::vsnprintf(result.data(), result.size() + 1, pattern, arguments);
    return result;
}

std::string format(const char* pattern, ...) {
    va_list arguments;
    va_start(arguments, pattern);
    std::string result = formatList(pattern, arguments);
    va_end(arguments);
    return result;
}

void logLine(const char* pattern, ...) {
    va_list arguments;
    va_start(arguments, pattern);
    std::string line = formatList(pattern, arguments);
    va_end(arguments);
    line += '\n';
    // One call, so that lines of several threads do not mix.
    std::fwrite(line.data(), 1, line.size(), stderr);
}

}  // namespace engine
