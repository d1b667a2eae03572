#include <gtest/gtest.h>

#include <filesystem>

#include "app/parts/NodeLoaders.h"
#include "engine/base/RefCounted.h"
#include "engine/file/FileUtils.h"
#include "engine/layout/LayoutReader.h"

using namespace engine;

// Every layout that ships with the game reads without a word.
TEST(LayoutFilesTest, AllAreSound) {
    namespace fs = std::filesystem;
    FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath());
    FileUtils::setSearchPaths({"assets/", ""});
    talvek::register_node_loader();
    LayoutReader::clearCache();
    std::string file;
    LayoutReader::setFaultListener([&](const std::string& line) { ADD_FAILURE() << "in " << file << "\n" << line; });
    const fs::path assets = fs::path(TEST_PACKAGE) / "assets";
    int count = 0;
    for (const auto& entry : fs::recursive_directory_iterator(assets / "ccbi")) {
        if (entry.path().extension() != ".ccbi") continue;
        file = fs::relative(entry.path(), assets).string();
        EXPECT_TRUE(LayoutReader::readFile(file)) << file;
        RefCounted::drain();
        count++;
    }
    EXPECT_GT(count, 0);
    LayoutReader::setFaultListener(nullptr);
}
