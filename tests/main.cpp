#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/file/FileUtils.h"

// Every test program starts with the project as its package and an empty writable folder of its own.
int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    char folder[] = "/tmp/talvek-test-XXXXXX";
    if (!mkdtemp(folder)) return EXIT_FAILURE;
    engine::FileUtils::setRoots(".", folder);
    const int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(folder);
    return result;
}
