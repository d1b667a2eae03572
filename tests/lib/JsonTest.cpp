/*
 * Checks the conversion of variant values to and from MessagePack bytes and JSON text. Packed
 * bytes are compared as hex strings, which also serves to compare whole values, since equal
 * content packs into equal bytes. Unreadable input has to come back as an empty value instead of a
 * partial one.
 */
#include "lib/cc/json/Json.h"

#include <gtest/gtest.h>

#include <cmath>

#include "lib/StringUtil.h"
#include "tests/ExpectedAssertion.h"

using namespace talvek;

namespace {

std::string packed(const VariantValue& value) { return StringUtil::encodeHexString(Json::buildMsgPackData(value)); }

VariantValue unpacked(const std::string& hex) {
    const std::string bytes = StringUtil::decodeHexString(hex);
    return Json::valueFromMsgPack(bytes.data(), bytes.size());
}

}  // namespace

TEST(Json, PacksValuesInTheFormsThatTheServerKnows) {
    // Integers take the shortest signed form that holds them: 200 is beyond 127 and needs two
    // bytes, even from an unsigned byte, and 32768 needs four. Text keys come out sorted as a, ab,
    // b, and a map with integer keys is written as nil.
    const std::pair<VariantValue, const char*> cases[] = {
        {VariantMap{{"b", 1}, {"a", 2}, {"ab", 3}}, "83a16102a2616203a16201"},
        {200, "d100c8"},
        {uint8_t(200), "d100c8"},
        {-1, "ff"},
        {-33, "d0df"},
        {32768, "d200008000"},
        {int64_t(1) << 40, "d30000010000000000"},
        {1.5f, "ca3fc00000"},
        {1.5, "cb3ff8000000000000"},
        {VariantMap{{"a", VariantIntMap{{1, 2}}}}, "81a161c0"},
        {VariantVector(16), "dc0010c0c0c0c0c0c0c0c0c0c0c0c0c0c0c0c0"},
    };
    for (const auto& [value, hex] : cases) EXPECT_EQ(packed(value), hex);
}

TEST(Json, ReadsBackWhatItPacked) {
    VariantMap map;
    // The number is one beyond 2^53 in size, which a double cannot hold, so a detour through
    // floating point would show. The name's 70000 bytes exceed what a 16-bit length can state.
    map["id"] = int64_t(-9007199254740993);
    map["name"] = std::string(70000, 'x');
    map["list"] = VariantVector{VariantValue(), true, 0.1, ""};
    const VariantValue value = Json::valueFromMsgPack(Json::buildMsgPackData(map));
    EXPECT_EQ(value.asMap().at("id").asLong(), -9007199254740993);
    EXPECT_EQ(value.asMap().at("name").textRef().size(), 70000u);
    EXPECT_EQ(packed(value), packed(map));
}

TEST(Json, UnpacksWhatOthersWrite) {
    // Four pairs are announced: 1 and 2 as keys, then "a" with 5 and "a" with 9. The bytes from c4
    // on lie behind the map and are ignored.
    const auto map = unpacked("8401020202a16105a16109c403010203");
    EXPECT_EQ(packed(map), "81a16105") << "keys that are no texts are skipped, the first of equal ones counts";
    EXPECT_EQ(unpacked("ca3fc00000").kind(), VariantValue::Double);
    // The largest unsigned 64-bit number keeps its bits and so reads as -1 when signed.
    EXPECT_EQ(unpacked("cfffffffffffffffff").asLong(), -1);
    const ExpectedAssertion badInput;
    // Some inputs are cut short, as 92 announces two elements and brings none. dd7fffffff claims
    // 2147483647 elements with a single nil behind it, so the claim must not decide how much
    // memory is reserved.
    for (const char* hex :
         {"", "c40401020304", "c1ff", "c7030501020300", "92", "9201", "a5616263", "dd7fffffffc0", "dbffffffff41"})
        EXPECT_FALSE(unpacked(hex).asBool()) << hex;
}

TEST(Json, WritesTextForPeopleAndPages) {
    const auto text = [](const VariantValue& value) { return std::string(Json::strFromValue(value, true).get()); };
    EXPECT_EQ(text(VariantVector{1, "a\"\n"}), "[\n  1,\n  \"a\\\"\\n\"\n]");
    EXPECT_EQ(text(VariantMap()), "{}");
    EXPECT_EQ(text(VariantMap{{"k", NAN}}), "{\n  \"k\": null\n}");
    EXPECT_EQ(text(VariantIntMap{{1, 1}}), "null");
    // Without the flag the indent is four spaces instead of two. The float is widened to a double
    // first, which brings out the digits after 0.1.
    EXPECT_STREQ(Json::strFromValue(VariantVector{0.1f}, false).get(), "[\n    0.10000000149011612\n]");
}

TEST(Json, ReadsText) {
    const auto kinds = [](const char* text) {
        std::string kinds;
        const VariantValue list = Json::valueFromStr(text);
        for (const VariantValue& value : list.asVector()) kinds += std::to_string(value.kind());
        return kinds;
    };
    // One digit stands for the kind of each element, in order, so 1 gives 2 and both 2.0 and 0e68
    // give 4.
    EXPECT_EQ(kinds("[1, 2.0, 0e68, true, null, \"\", [], {}]"), "24450678");
    // The first "a" wins and wraps to -1, packed as ff. The text "b" ends at its zero character
    // and leaves just x.
    EXPECT_EQ(
        packed(Json::valueFromStr(R"({"a": 18446744073709551615, "b": "x\u0000y", "a": {"d": 1, "d": [2], "e": 3}, "c": 3})")),
        "83a161ffa162a178a16303");
    // The last number is about 2.2e308, slightly above the largest double, although neither its
    // digits nor its exponent look too big alone.
    for (const char* text : {"", "{}x", "[1,]", "{\"a\"", "nul", "1e999", "2219218899e299"})
        EXPECT_TRUE(Json::valueFromStr(text).isNull()) << text;
    // Such deep nesting must be refused before recursion uses up the stack.
    EXPECT_TRUE(Json::valueFromStr(std::string(100000, '[').c_str()).isNull());
}
