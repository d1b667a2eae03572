// Both roads from MessagePack bytes to a value survive anything, and agree.

#include <cstdlib>
#include <cstring>
#include <sstream>

#include "lib/cc/json/Json.h"
#include "lib/msgpack/Entries.h"
#include "lib/msgpack/MsgPack.h"

using namespace talvek;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
    const auto tree = Json::buildMsgPackElement(bytes, size);
    const ByteBuffer direct = Json::buildMsgPackData(Json::valueFromMsgPack(bytes, size));
    const ByteBuffer throughTree = Json::buildMsgPackData(Json::valueFromMsgPack(tree.get()));
    if (direct.size() != throughTree.size() || std::memcmp(direct.bytes(), throughTree.bytes(), direct.size()) != 0) std::abort();
    std::vector<MsgPack::Entry> entries;
    MsgPack::readEntries({reinterpret_cast<const char*>(bytes), size}, entries);
    for (const MsgPack::Entry& entry : entries) Json::valueFromMsgPack(entry.packed.data(), entry.packed.size());
    if (!tree) return 0;

    const ByteBuffer again = Json::buildMsgPackData(tree);
    if (again.size() > size || std::memcmp(again.bytes(), bytes, again.size()) != 0) std::abort();
    std::ostringstream text;
    text << *tree->copy();

    // In slices, as lone headers.
    std::stringbuf stream(std::string(reinterpret_cast<const char*>(bytes), size));
    MsgPack::Deserializer deserializer(&stream);
    while (deserializer.deserialize([](auto) { return false; }, false, 7) > 0) continue;
    return 0;
}
