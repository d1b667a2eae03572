#include "lib/cc/json/Json.h"

#include <gtest/gtest.h>

#include "lib/StringUtil.h"

using namespace talvek;

namespace {

std::string packed(const VariantValue& value) { return StringUtil::encodeHexString(Json::buildMsgPackData(value)); }

VariantValue unpacked(const std::string& hex) {
    const std::string bytes = StringUtil::decodeHexString(hex);
    return Json::valueFromMsgPack(bytes.data(), bytes.size());
}

}  // namespace

TEST(Json, PacksValuesInTheFormsThatTheServerKnows) {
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
    map["id"] = int64_t(-9007199254740993);
    map["name"] = std::string(70000, 'x');
    map["list"] = VariantVector{VariantValue(), true, 0.1, ""};
    const VariantValue value = Json::valueFromMsgPack(Json::buildMsgPackData(map));
    EXPECT_EQ(value.asMap().at("id").asLong(), -9007199254740993);
    EXPECT_EQ(value.asMap().at("name").textRef().size(), 70000u);
    EXPECT_EQ(packed(value), packed(map));
}

TEST(Json, UnpacksWhatOthersWrite) {
    const auto map = unpacked("8401020202a16105a16109c403010203");
    EXPECT_EQ(packed(map), "81a16105") << "keys that are no texts are skipped, the first of equal ones counts";
    EXPECT_EQ(unpacked("ca3fc00000").kind(), VariantValue::Double);
    EXPECT_EQ(unpacked("cfffffffffffffffff").asLong(), -1);
    for (const char* hex :
         {"", "c40401020304", "c1ff", "c7030501020300", "92", "9201", "a5616263", "dd7fffffffc0", "dbffffffff41"})
        EXPECT_FALSE(unpacked(hex).asBool()) << hex;
}
