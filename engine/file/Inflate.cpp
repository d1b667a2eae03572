/*
 * Unpacks a whole block in memory with zlib, into an output that begins at a bounded guess,
 * doubles when full and is cut to size at the end.
 */
#include "engine/file/Inflate.h"

#include <zlib.h>

#include <algorithm>
#include <limits>

namespace engine {

namespace {

constexpr int EITHER_HEADER = 15 + 32;
// The most that one byte can expand to. A false hint thus cannot take all memory.
constexpr size_t LARGEST_RATIO = 1032;
constexpr size_t SMALLEST_ROOM = 64;

// zlib counts in `uInt`, so a larger buffer goes through in several rounds of the loop.
uInt portion(size_t size) { return uInt(std::min<size_t>(size, std::numeric_limits<uInt>::max())); }

}  // namespace

std::vector<uint8_t> inflate(const void* bytes, size_t size, size_t expected) {
    z_stream stream{};
    if (inflateInit2(&stream, EITHER_HEADER) != Z_OK) return {};
    const auto* const in = static_cast<const uint8_t*>(bytes);
    // Ten bytes with a hint of 1000000 get 10384 bytes, and without a hint 64.
    std::vector<uint8_t> out(std::clamp(expected, SMALLEST_ROOM, size * LARGEST_RATIO + SMALLEST_ROOM));
    size_t read = 0, written = 0;
    int status = Z_OK;
    while (status == Z_OK) {
        if (written == out.size()) out.resize(out.size() * 2);
        stream.next_in = const_cast<uint8_t*>(in + read);
        stream.avail_in = portion(size - read);
        stream.next_out = out.data() + written;
        stream.avail_out = portion(out.size() - written);
        // Input that stops short leaves zlib no progress to make: Z_BUF_ERROR then ends the loop.
        status = ::inflate(&stream, Z_NO_FLUSH);
        read = size_t(stream.next_in - in);
        written = size_t(stream.next_out - out.data());
    }
    inflateEnd(&stream);
    if (status != Z_STREAM_END) return {};
    out.resize(written);
    return out;
}

}  // namespace engine
