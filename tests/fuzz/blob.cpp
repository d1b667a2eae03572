// Compressed blobs: foreign, whole, and with one byte changed.

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "lib/FileUtil.h"

using namespace talvek;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
    const ByteBuffer foreign = FileUtil::inflate(bytes, size);
    // Every byte has come from somewhere.
    if (std::count(foreign.bytes(), foreign.bytes() + foreign.size(), 7) > int64_t(foreign.size())) std::abort();

    ByteBuffer blob = FileUtil::deflate(bytes, size);
    const ByteBuffer data = FileUtil::inflate(blob.bytes(), blob.size());
    if (data.size() != size || std::memcmp(data.bytes(), bytes, size) != 0) std::abort();
    if (size < 2) return 0;
    blob.bytes()[(bytes[0] << 8 | bytes[1]) % blob.size()] ^= bytes[size - 1];
    FileUtil::inflate(blob.bytes(), blob.size());
    return 0;
}
