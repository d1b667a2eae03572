#pragma once

#include <filesystem>
#include <string>

#include "app/parts/NodeLoaders.h"
#include "engine/file/FileUtils.h"
#include "engine/host/Jni.h"
#include "lib/Names.h"

namespace talvek {

// What the game's parts need before one can be made: the Java side, the assets of the package and of the sample, and a
// folder of that name to write in. Run from the project's root. False without Java.
inline bool prepareScreens(const std::string& name) {
    if (!Jni::startVm()) return false;
    const std::filesystem::path data = std::filesystem::temp_directory_path() / ("talvek-" + name);
    std::filesystem::create_directories(data);
    FileUtils::setRoots(PACKAGE, data.string() + "/");
    FileUtils::setSearchPaths({"assets/", std::filesystem::absolute("sample/assets/")});
    register_node_loader();
    return true;
}

}  // namespace talvek
