#pragma once

#include <string>
#include <vector>

#include "lib/AssetBundle/AssetBundle.h"

namespace talvek {

// A file that the server offers.
struct AssetBundle::Asset {
    // Below the cache and below the server's root.
    std::string path;
    // As it is transferred.
    std::string md5;
    uint32_t size = 0;
    // Unpacked; 0 for what is not packed.
    uint32_t baseSize = 0;

    uint32_t sizeOnDisk() const { return baseSize ? baseSize : size; }
};

// What the server offers. What can't be stored is left out: paths that lead out of the cache, and files where others need a
// folder.
struct AssetBundle::ProjectManifest {
    std::vector<std::unique_ptr<Asset>> assets;
    std::vector<std::string> subPackages;

    // False for what is no such manifest.
    bool read(const std::vector<uint8_t>& json);
    static bool isInside(const std::string& path);

private:
    void leaveOutFolders();
};

// The version of all that, and a hint at the unpacked size of its list.
struct VersionManifest {
    std::string version;
    uint32_t projectFileSize = 0;

    bool read(const std::vector<uint8_t>& json);
};

}  // namespace talvek
