#pragma once

#include <cstdint>
#include <string>

#include "engine/base/ByteBuffer.h"
#include "lib/Names.h"

namespace talvek {

// Whole files by absolute paths, on any thread.
class FastFileIO {
public:
    // Null when the file is missing, empty or not wholly readable.
    static ByteBuffer read(const std::string& path);
    // Below the writable path. Makes missing directories; a failure leaves the old file as it was.
    static bool write(const std::string& path, const void* bytes, uint64_t size);
};

}  // namespace talvek
