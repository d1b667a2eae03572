#pragma once

#include <string>
#include <vector>

#include "engine/base/ByteBuffer.h"
#include "engine/base/Variant.h"

namespace engine {

// Finds, reads and writes files. Nothing about them is remembered: they arrive, change and vanish while the game runs.
// Any thread. A missing file is a normal answer.
class FileUtils {
public:
    // Called by the host before the launch: where the packaged files lie, and where the game may write ("" is nowhere).
    static void setRoots(const std::string& package, const std::string& writable);
    // Ends in "/".
    static std::string writablePath();

    // A relative search path lies below the package root. Each name is looked for in every search path, there in every
    // resolution folder beside it.
    static void setSearchPaths(const std::vector<std::string>& paths);
    static std::vector<std::string> searchPaths();
    static void setResolutionFolders(const std::vector<std::string>& folders);
    // The first match, a directory counts too; "" without one. An absolute name comes back unchanged.
    static std::string fullPath(const std::string& name);
    static bool fileExists(const std::string& name);
    static bool isDirectory(const std::string& name);

    // Null or "" when missing, empty or unreadable.
    static ByteBuffer readData(const std::string& name);
    static std::string readText(const std::string& name);
    // Whether a failed read logs a line; on at first.
    static void setMissingFileNotice(bool on);

    // Changes are allowed only below the writable path, by absolute paths without "..": else false, and nothing happens.
    // A write is whole or not at all: the old file stays when it fails. Missing parent directories are made.
    static bool write(const std::string& path, const void* bytes, size_t size);
    static bool createDirectory(const std::string& path);
    // True when it is gone afterwards.
    static bool removeFile(const std::string& path);
    static bool removeDirectory(const std::string& path);

    // Property lists. An empty map for whatever is missing, damaged or no dictionary.
    static VariantMap readMap(const std::string& name);
    static bool writeMap(const VariantMap& map, const std::string& path);
};

}  // namespace engine
