#pragma once

#include <cstdint>
#include <string>

#include "engine/base/ByteBuffer.h"
#include "lib/Names.h"

namespace talvek {

// Packs data for saves and caches, hides files, and copies packaged files to where media libraries can open them.
class FileUtil {
public:
    // A blob is the data's length in 4 bytes, then its zlib stream without the checksum at the end. Any thread. Null for
    // damaged blobs and for 4 GiB or more.
    static ByteBuffer deflate(const void* bytes, uint64_t size);
    static ByteBuffer inflate(const void* blob, uint64_t size);

    // A file below the writable path under a random name, which only the user defaults know, enciphered. Engine thread.
    class ObfuscatedPath {
    public:
        void init(const std::string& password, const std::string& defaultsKey);
        // Chooses a name if there is none yet.
        std::string getFilePath();
        bool isExist();
        // Removes the file and forgets the name.
        void clear();

    private:
        std::string _name;
        std::string _password;
        std::string _defaultsKey;
    };

    // The path of a packaged file's copy below the writable path, made on first use and whenever the file has changed.
    // Empty when there is no such file, or no room for it.
    static std::string applyBundleAsset(const std::string& name);
};

}  // namespace talvek
