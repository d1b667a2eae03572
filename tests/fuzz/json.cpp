// Any text gives a value, and a value that was written reads back as the same.

#include <cstdlib>
#include <cstring>

#include "lib/cc/json/Json.h"

using namespace talvek;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
    const std::string text(reinterpret_cast<const char*>(bytes), size);
    const VariantValue value = Json::valueFromStr(text.c_str());
    const VariantValue again = Json::valueFromStr(Json::strFromValue(value, size % 2).get());
    const ByteBuffer one = Json::buildMsgPackData(value), other = Json::buildMsgPackData(again);
    if (one.size() != other.size() || std::memcmp(one.bytes(), other.bytes(), one.size()) != 0) std::abort();
    return 0;
}
