/*
 * Converts and checks texts held as UTF-8 bytes. Splitting and joining work byte by byte through
 * shared templates, while functions that count or compare characters convert to UTF-16, work on
 * the units and convert back. The search for pictograms holds each unit, with the one after it,
 * against a table of accepted ranges. The class itself keeps no state between calls.
 */
#include "lib/StringUtil.h"

#include <algorithm>
#include <cstring>

#include "engine/base/Boxed.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "lib/Assert.h"

namespace talvek {

namespace {

constexpr char HEX[] = "0123456789abcdef";
constexpr int64_t DAY = 86400;
constexpr int SHOWN_DIGITS = 8;

constexpr char16_t KEYCAP = 0x20E3;
constexpr char16_t IDEOGRAPHIC_SPACE = 0x3000;
constexpr char16_t IDEOGRAPHIC_COMMA = 0x3001, IDEOGRAPHIC_STOP = 0x3002;

struct Range {
    char16_t first, last;
};
// ASCII, kana, Hangul letters, kana, ideographs, Hangul, half- and full-width forms. Each kind of Hangul letters has an
// invisible one beside it, which is left out.
constexpr Range ACCEPTED[] = {{0, 0x7F},        {0x3040, 0x30FF}, {0x3131, 0x3163}, {0x31F0, 0x31FF}, {0x3400, 0x9FFF},
                              {0xAC00, 0xD7AF}, {0xF900, 0xFAFF}, {0xFF00, 0xFF9F}, {0xFFA1, 0xFFEF}};

// The bytes are unsigned because a negative `char`, shifted, would give an index below 0. 0xAF
// gives 10 and 15, so "af".
std::string encodeHex(const uint8_t* bytes, size_t size) {
    std::string result;
    result.reserve(size * 2);
    for (size_t i = 0; i < size; ++i) {
        result += HEX[bytes[i] >> 4];
        result += HEX[bytes[i] & 15];
    }
    return result;
}

// "a,,b," gives "a", "" and "b": each separator closes a piece, and what follows the last one
// counts only if it isn't empty.
template <class IsSeparator, class Take>
void splitBytes(const std::string& text, IsSeparator isSeparator, Take take) {
    size_t start = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        if (!isSeparator(text[i])) continue;
        take(text.substr(start, i - start));
        start = i + 1;
    }
    if (start < text.size()) take(text.substr(start));
}

// Bytes are taken as digits unchecked, as the tables' lists have always been read.
template <class T, class Unsigned>
std::vector<T> splitToT(const std::string& text, char separator) {
    std::vector<T> result;
    // Without this, the last `close` would make a 0 out of an empty text.
    if (text.empty()) return result;
    // Digits gather in an unsigned type, where too large a number wraps instead of overflowing.
    // "1,,-2" closes as 1, 0 and -2: the minus only sets a flag, which `close` applies and resets.
    Unsigned value = 0;
    bool negative = false;
    const auto close = [&] {
        result.push_back(static_cast<T>(static_cast<std::make_signed_t<Unsigned>>(negative ? 0 - value : value)));
        value = 0;
        negative = false;
    };
    for (const char c : text) {
        if (c == separator)
            close();
        else if (c == '-')
            negative = true;
        else
            value = value * 10 + static_cast<Unsigned>(static_cast<uint8_t>(c) - '0');
    }
    close();
    return result;
}

template <class T>
std::string join(const std::vector<T>& values, char separator) {
    std::string result;
    for (const T value : values) {
        // No number is written as an empty text, so an empty result means that this is the first
        // value.
        if (!result.empty()) result += separator;
        result += std::to_string(value);
    }
    return result;
}

// For texts expected to be well formed. Functions that must turn malformed text away call
// `utf8ToUtf16` themselves and test its result.
std::u16string toUtf16(const std::string& text) {
    std::u16string units;
    ASSERTED(utf8ToUtf16(text, units));
    return units;
}

std::string toUtf8(const std::u16string& units) {
    std::string text;
    utf16ToUtf8(units, text);
    return text;
}

bool isPictogram(char16_t first, char16_t second) {
    // Must come before the ranges, where the digit would pass as ASCII.
    if (first >= u'0' && first <= u'9' && second == KEYCAP) return true;
    // Halves of surrogate pairs lie between 0xD7AF and 0xF900, outside all ranges, so an emoji
    // beyond 16 bits is noticed by its first half.
    for (const Range& range : ACCEPTED)
        if (first >= range.first && first <= range.last) return false;
    if (first == IDEOGRAPHIC_SPACE) return false;
    const auto isMark = [](char16_t unit) { return unit == IDEOGRAPHIC_COMMA || unit == IDEOGRAPHIC_STOP; };
    return !isMark(first) && !isMark(second);
}

bool isSecondOfPair(char16_t unit) { return unit >= 0xDC00 && unit <= 0xDFFF; }

}  // namespace

std::string StringUtil::encodeHexString(const std::string& bytes) {
    return encodeHex(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
}

std::string StringUtil::encodeHexString(const ByteBuffer& bytes) { return encodeHex(bytes.bytes(), bytes.size()); }

std::string StringUtil::decodeHexString(const std::string& hex) {
    std::string result;
    // An odd last digit is read alone: "abc" gives the bytes 0xAB and 0x0C.
    for (size_t i = 0; i < hex.size(); i += 2) result += static_cast<char>(std::strtol(hex.substr(i, 2).c_str(), nullptr, 16));
    return result;
}

const char* StringUtil::refToString(const Ref* object) {
    // The pointer leads into the boxed text, so it holds only while that object lives and its
    // value is unchanged. A null object fails both casts and gives "".
    if (const auto* text = dynamic_cast<const BoxedText*>(object)) return text->value.c_str();
    if (const auto* flag = dynamic_cast<const BoxedBool*>(object)) return flag->value ? "1" : "0";
    return "";
}

void StringUtil::split(const std::string& text, char separator, const std::function<void(const std::string&)>& callback) {
    if (!ASSERTED(callback)) return;
    splitBytes(
        text, [separator](char c) { return c == separator; }, callback);
}

void StringUtil::split(const std::string& text, const std::vector<char>& separators,
                       const std::function<void(const std::string&)>& callback) {
    if (!ASSERTED(callback)) return;
    splitBytes(
        text, [&](char c) { return std::find(separators.begin(), separators.end(), c) != separators.end(); }, callback);
}

std::vector<std::string> StringUtil::split(const std::string& text, char separator) {
    std::vector<std::string> pieces;
    splitBytes(
        text, [separator](char c) { return c == separator; },
        [&pieces](std::string piece) { pieces.push_back(std::move(piece)); });
    return pieces;
}

std::vector<int> StringUtil::splitToInt(const std::string& text, char separator) {
    return splitToT<int, uint32_t>(text, separator);
}

std::vector<int64_t> StringUtil::splitToLong(const std::string& text, char separator) {
    return splitToT<int64_t, uint64_t>(text, separator);
}

std::vector<float> StringUtil::splitToFloat(const std::string& text, char separator) {
    return splitToT<float, uint32_t>(text, separator);
}

std::string StringUtil::toString(const std::vector<int>& values, char separator) { return join(values, separator); }
std::string StringUtil::toString(const std::vector<int64_t>& values, char separator) { return join(values, separator); }

const char* StringUtil::strnstr(const char* text, const char* pattern, size_t count) {
    // `strnlen` stops at `count`, so the text needs no terminator within that range, but the
    // pattern needs one. No match gives null.
    const size_t length = strnlen(text, count), wanted = std::strlen(pattern);
    if (wanted == 0) return text;
    return static_cast<const char*>(memmem(text, length, pattern, wanted));
}

void StringUtil::replace(std::string& text, const std::string& pattern, const std::string& replacement) {
    if (!ASSERTED(!pattern.empty())) return;
    // The search goes on behind the replacement. Otherwise replacing "a" by "aa" would find its
    // own output and never end; an empty pattern, found everywhere, is refused for the same
    // reason.
    for (size_t at = text.find(pattern); at != std::string::npos; at = text.find(pattern, at + replacement.size()))
        text.replace(at, pattern.size(), replacement);
}

std::vector<std::vector<std::string>> StringUtil::parseCsv(const std::string& text) {
    std::vector<std::vector<std::string>> lines;
    split(text, {'\r', '\n'}, [&lines](const std::string& line) {
        // "\r\n" leaves an empty piece between its two bytes, which splits into no fields and is
        // dropped. A trailing comma adds no field, so "a,b," has two and rows may differ in
        // length.
        std::vector<std::string> fields = split(line, ',');
        if (!fields.empty()) lines.push_back(std::move(fields));
    });
    return lines;
}

std::vector<std::vector<std::string>> StringUtil::parseCsvFile(const std::string& path) {
    return parseCsv(FileUtils::readText(path));
}

std::string StringUtil::toStringWithComma(int64_t value) {
    std::string text = std::to_string(value);
    const size_t first = value < 0 ? 1 : 0;
    // Works from the end, so that earlier positions stay valid: 1234567 becomes "1234,567", then
    // "1,234,567". `first` keeps a comma from following the minus: -123 stays as it is.
    for (size_t at = text.size(); at > first + 3;) text.insert(at -= 3, 1, ',');
    return text;
}

std::vector<int> StringUtil::checkDigit(int value, int count) {
    uint64_t limit = 1;
    for (int i = 0; i < count; ++i) limit *= 10;
    // A larger value becomes all nines: with a count of 3, 1234 is held to 999 and gives 9, 9, 9.
    // The value is read as unsigned, so a negative one counts as a large one.
    uint64_t rest = std::min<uint64_t>(static_cast<uint32_t>(value), limit - 1);
    std::vector<int> digits;
    // The body runs before the test, so 0 still gives one digit.
    do digits.push_back(static_cast<int>(rest % 10));
    while ((rest /= 10) != 0);
    return digits;
}

std::string StringUtil::convertStringToNumberWithComma(int value) {
    // Negated as unsigned, since the lowest `int` has no positive counterpart. `checkDigit` turns
    // the argument back into the same unsigned value.
    const auto magnitude = value < 0 ? 0 - static_cast<uint32_t>(value) : static_cast<uint32_t>(value);
    const std::vector<int> digits = checkDigit(static_cast<int>(magnitude), SHOWN_DIGITS);
    std::string text = value < 0 ? "-" : "";
    for (size_t place = digits.size(); place-- > 0;) {
        text += static_cast<char>('0' + digits[place]);
        // `place` counts the digits still to come, so 1234567 gets its commas at places 6 and 3.
        if (place != 0 && place % 3 == 0) text += ',';
    }
    return text;
}

std::string StringUtil::timeToString(int64_t seconds, bool showDays, bool showSeconds) {
    // The rest of the day is dropped: 300000 seconds give "3일". Without `showDays` the hours
    // simply run on past 24.
    if (showDays && seconds >= DAY) return std::to_string(seconds / DAY) + "일";
    const long long hours = seconds / 3600, minutes = seconds % 3600 / 60;
    return showSeconds ? format("%02lld:%02lld:%02lld", hours, minutes, static_cast<long long>(seconds % 60))
                       : format("%02lld:%02lld", hours, minutes);
}

unsigned StringUtil::length(const std::string& text) { return static_cast<unsigned>(toUtf16(text).size()); }

std::string StringUtil::resize(const std::string& text, int count) {
    std::u16string units;
    if (count <= 0 || !utf8ToUtf16(text, units)) return "";
    // For "a" and an emoji, three units, a count of 2 would cut the pair, so only "a" remains.
    size_t end = std::min(units.size(), static_cast<size_t>(count));
    // Half of a pair would spoil the text.
    if (end < units.size() && isSecondOfPair(units[end])) --end;
    return toUtf8(units.substr(0, end));
}

std::string StringUtil::trim(const std::string& text, const std::u16string& characters) {
    std::u16string units;
    if (!utf8ToUtf16(text, units)) return "";
    const size_t first = units.find_first_not_of(characters);
    if (first == std::u16string::npos) return "";
    // `first` was found, so a last such unit exists too and the length is at least 1.
    return toUtf8(units.substr(first, units.find_last_not_of(characters) - first + 1));
}

std::string StringUtil::strip(const std::string& text, const std::u16string& characters) {
    std::u16string units;
    if (!utf8ToUtf16(text, units)) return "";
    const auto isStripped = [&](char16_t unit) { return characters.find(unit) != std::u16string::npos; };
    units.erase(std::remove_if(units.begin(), units.end(), isStripped), units.end());
    return toUtf8(units);
}

void StringUtil::insertString(std::string& text, int interval, const std::string& inserted) {
    std::u16string units;
    if (!ASSERTED(interval > 0) || !utf8ToUtf16(text, units)) return;
    const std::u16string insertedUnits = toUtf16(inserted);
    const auto step = static_cast<size_t>(interval);
    // Each step also skips what was just inserted: "abcde" with an interval of 2 and "," becomes
    // "ab,cde", then "ab,cd,e".
    for (size_t at = step; at < units.size(); at += insertedUnits.size() + step) {
        // Inside a pair the place moves on by one unit, and if that is the end, nothing is
        // inserted.
        if (isSecondOfPair(units[at]) && ++at == units.size()) break;
        units.insert(at, insertedUnits);
    }
    text = toUtf8(units);
}

std::vector<std::string> StringUtil::findPictogram(const std::string& text) {
    const std::u16string units = toUtf16(text);
    std::vector<std::string> found;
    for (size_t i = 0; i < units.size(); ++i) {
        // Goes on by one unit even after a find, so entries can overlap: a digit with its keycap
        // sign is found once as a whole and once more as the sign alone.
        if (!isPictogram(units[i], i + 1 < units.size() ? units[i + 1] : u'\0')) continue;
        std::string pictogram;
        if (utf16ToUtf8(units.substr(i, 2), pictogram)) found.push_back(std::move(pictogram));
    }
    return found;
}

bool StringUtil::isPictogramExist(const std::string& text) { return !findPictogram(text).empty(); }

bool StringUtil::isIllegalCharExist(const std::string& text) {
    std::u16string units;
    // The conversion is tested first, so malformed text counts as illegal and never reaches the
    // assertion in `toUtf16`.
    return !utf8ToUtf16(text, units) || isPictogramExist(text);
}

std::string StringUtil::makeRandomString(int length) {
    constexpr struct {
        char first;
        int count;
    } CLASSES[] = {{'a', 26}, {'A', 26}, {'0', 10}};
    std::string result;
    result.reserve(static_cast<size_t>(std::max(length, 0)));
    for (int i = 0; i < length; ++i) {
        // The class is drawn before the character. With even draws a given digit comes up 1 time
        // in 30, a given letter 1 in 78.
        const auto& letters = CLASSES[randomInt(0, 2)];
        result += static_cast<char>(letters.first + randomInt(0, letters.count - 1));
    }
    return result;
}

}  // namespace talvek
