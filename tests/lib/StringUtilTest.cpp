/*
 * Pins down the text helpers by tables of input and expected output. They cover splitting, number
 * and time formats, cutting by characters, the check of names and hex. The helpers are static and
 * the tests share no state, so a new case can be added anywhere. Characters are counted in UTF-16
 * units, which matters for emoji, as these take two.
 */
#include "lib/StringUtil.h"

#include <gtest/gtest.h>

using namespace talvek;
using Texts = std::vector<std::string>;

TEST(StringUtil, SplitsTextsAndNumbers) {
    // split drops an empty part at the end but keeps those before it, whereas splitToInt turns the
    // last empty part into 0 as well.
    EXPECT_EQ(StringUtil::split("a,,b,", ','), (Texts{"a", "", "b"}));
    EXPECT_EQ(StringUtil::split(",a", ','), (Texts{"", "a"}));
    EXPECT_TRUE(StringUtil::split("", ',').empty());
    EXPECT_EQ(StringUtil::splitToInt("1,,-3,", ','), (std::vector<int>{1, 0, -3, 0}));
    EXPECT_TRUE(StringUtil::splitToInt("", ',').empty());
    EXPECT_EQ(StringUtil::splitToLong("5000000000,7", ','), (std::vector<int64_t>{5000000000, 7}));
    EXPECT_EQ(StringUtil::parseCsv("a,b\r\nc"), (std::vector<Texts>{{"a", "b"}, {"c"}}));
}

TEST(StringUtil, FormatsNumbersAndTimes) {
    const std::pair<int64_t, const char*> numbers[] = {{999, "999"},           {1000, "1,000"}, {1000000, "1,000,000"},
                                                       {1234567, "1,234,567"}, {-999, "-999"},  {-5000, "-5,000"}};
    for (const auto& [value, text] : numbers) EXPECT_EQ(StringUtil::toStringWithComma(value), text);
    // This format holds the value within 99,999,999 on both sides. INT32_MIN is listed because its
    // positive counterpart does not fit an int.
    const std::pair<int, const char*> held[] = {
        {0, "0"}, {-1234, "-1,234"}, {1234567, "1,234,567"}, {123456789, "99,999,999"}, {INT32_MIN, "-99,999,999"}};
    for (const auto& [value, text] : held) EXPECT_EQ(StringUtil::convertStringToNumberWithComma(value), text);
    EXPECT_EQ(StringUtil::timeToString(3661, false, true), "01:01:01");
    // 90000 seconds are one day and one hour. With days asked for, the hour is dropped; without
    // them, the hours run on to 25.
    EXPECT_EQ(StringUtil::timeToString(90000, true, false), "1일");
    EXPECT_EQ(StringUtil::timeToString(90000, false, false), "25:00");
}

TEST(StringUtil, CountsAndCutsCharacters) {
    EXPECT_EQ(StringUtil::length("강아지"), 3u);
    EXPECT_EQ(StringUtil::resize("강아지", 2), "강아");
    EXPECT_EQ(StringUtil::resize("가😀", 2), "가") << "never half an emoji";
    EXPECT_EQ(StringUtil::trim("  x y ", u" "), "x y");
    EXPECT_EQ(StringUtil::trim("  ", u" "), "");
    EXPECT_EQ(StringUtil::strip(" x y ", u" "), "xy");
    std::string text = "abcdef";
    std::string withPair = "ab😀cd";
    // Position 3 lies between the two halves of the emoji, units 2 and 3, so the break moves
    // behind it.
    StringUtil::insertString(withPair, 3, "\n");
    EXPECT_EQ(withPair, "ab😀\ncd");
    StringUtil::insertString(text, 3, "\n");
    EXPECT_EQ(text, "abc\ndef");
}

TEST(StringUtil, RefusesWhatNamesMustNotContain) {
    EXPECT_EQ(StringUtil::findPictogram("강😀1"), (Texts{"😀"}));
    for (const char* text : {"强い！", "abc 한글", "ㄱㅋㅠㅣ", "全角　空白、"})
        EXPECT_FALSE(StringUtil::isIllegalCharExist(text)) << text;
    // U+3164 and U+FFA0 are Hangul fillers that show as blanks, and "\xFF" is not valid UTF-8.
    for (const char* text : {"é", "1\u20E3", "\xFF", "☆", "\u3164", "\uFFA0"})
        EXPECT_TRUE(StringUtil::isIllegalCharExist(text)) << text;
}

TEST(StringUtil, HexReadsBack) {
    EXPECT_EQ(StringUtil::decodeHexString("4a6B"), "\x4A\x6B");
    // The byte 0xFB is negative where char is signed, so it must not widen to "fffffffb".
    EXPECT_EQ(StringUtil::encodeHexString("\x4A\xFB"), "4afb");
}
