#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/ByteBuffer.h"
#include "engine/base/RefCounted.h"
#include "lib/Names.h"

namespace talvek {

// The game's text functions. Texts are UTF-8; where characters count, they are UTF-16 units.
class StringUtil {
public:
    // Also the wide one of eastern keyboards.
    static constexpr auto BLANKS = u" \u3000\t\v\r\n";

    static std::string encodeHexString(const std::string& bytes);
    static std::string encodeHexString(const ByteBuffer& bytes);
    static std::string decodeHexString(const std::string& hex);
    // The text in a boxed text or bool; empty for anything else.
    static const char* refToString(const Ref* object);

    // Hands over each piece, empty ones too, but not an empty last one.
    static void split(const std::string& text, char separator, const std::function<void(const std::string&)>& callback);
    static void split(const std::string& text, const std::vector<char>& separators,
                      const std::function<void(const std::string&)>& callback);
    static std::vector<std::string> split(const std::string& text, char separator);
    // Whole numbers. Every separator and the end close a piece; an empty piece is 0, an empty text no piece.
    static std::vector<int> splitToInt(const std::string& text, char separator);
    static std::vector<int64_t> splitToLong(const std::string& text, char separator);
    static std::vector<float> splitToFloat(const std::string& text, char separator);
    static std::string toString(const std::vector<int>& values, char separator);
    static std::string toString(const std::vector<int64_t>& values, char separator);
    // Looks for the pattern within the first `count` bytes.
    static const char* strnstr(const char* text, const char* pattern, size_t count);
    static void replace(std::string& text, const std::string& pattern, const std::string& replacement);

    // Without quoting: each comma separates. Empty lines are left out.
    static std::vector<std::vector<std::string>> parseCsv(const std::string& text);
    static std::vector<std::vector<std::string>> parseCsvFile(const std::string& path);

    static std::string toStringWithComma(int64_t value);
    // The digits of a value, held to so many, the least significant first.
    static std::vector<int> checkDigit(int value, int count);
    // Held to 8 digits.
    static std::string convertStringToNumberWithComma(int value);
    // "25:00", "01:01:01" or, from a day on, "3일".
    static std::string timeToString(int64_t seconds, bool showDays, bool showSeconds);

    static unsigned length(const std::string& text);
    static std::string resize(const std::string& text, int count);
    // Without these characters at both ends; anywhere.
    static std::string trim(const std::string& text, const std::u16string& characters = BLANKS);
    static std::string strip(const std::string& text, const std::u16string& characters = BLANKS);
    // After every `interval` characters, but never at the very end.
    static void insertString(std::string& text, int interval, const std::string& inserted);

    // What player names and messages must not contain: emoji and all outside the accepted scripts.
    static std::vector<std::string> findPictogram(const std::string& text);
    static bool isPictogramExist(const std::string& text);
    static bool isIllegalCharExist(const std::string& text);
    // Letters and digits. Engine thread.
    static std::string makeRandomString(int length);
};

}  // namespace talvek
