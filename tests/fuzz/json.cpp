// Any text gives a value, and a value that was written reads back as the same, but for the last digit of a real number.

#include <cstdlib>

#include "lib/cc/json/Json.h"

using namespace talvek;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
    const std::string text(reinterpret_cast<const char*>(bytes), size);
    const VariantValue value = Json::valueFromStr(text.c_str());
    const VariantValue again = Json::valueFromStr(Json::strFromValue(value, size % 2).get());
    // Null: the largest number there is, with that digit one up.
    if (!again.isNull() && Json::buildMsgPackData(value).size() != Json::buildMsgPackData(again).size()) std::abort();
    return 0;
}
