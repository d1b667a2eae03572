#pragma once

#include <string>
#include <vector>

#include "engine/file/FileUtils.h"

// While it lives, files are found as in the game: those under "assets/" by their short names.
class ShippedAssets {
public:
    ShippedAssets() { engine::FileUtils::setSearchPaths({"assets/", ""}); }
    ~ShippedAssets() { engine::FileUtils::setSearchPaths(_before); }
    ShippedAssets(const ShippedAssets&) = delete;

private:
    const std::vector<std::string> _before = engine::FileUtils::searchPaths();
};
