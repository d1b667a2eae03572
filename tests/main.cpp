#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string_view>

#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "lib/Assert.h"
#include "tests/ExpectedAssertion.h"
#include "tests/Game.h"

// Answered by the sanitizer, where there is one.
extern "C" int __attribute__((weak)) __lsan_do_recoverable_leak_check();

// Read by the sanitizers at the start. The Java VM uses faults for its own work and keeps its memory, and the size of its
// threads' variables is guessed wrongly. The graphics driver keeps some deleted textures.
extern "C" const char* __asan_default_options() { return "handle_segv=0:intercept_tls_get_addr=0"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
extern "C" const char* __lsan_default_suppressions() { return "leak:libjvm.so\nleak:libjava.so\nleak:swrast_dri.so\n"; }

// The program's definition takes the place of the library's.
void talvek::assertFailed(const char* expression, const char* file, int line) {
    if (ExpectedAssertion::excuse()) return engine::logLine("Expected: %s", expression);
    ADD_FAILURE_AT(file, line) << "Assertion failed: " << expression;
}

namespace {

// No test of the game leaves anything to the next one.
class GameResetter : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo& test) override {
        const std::string_view file = test.file();
        if (file.find("tests/app/") != file.npos || file.find("tests/play/") != file.npos) resetGame();
        // Those that need fonts have taken the build's package.
        if (file.find("tests/lib/") != file.npos) engine::FileUtils::setRoots(".", engine::FileUtils::writablePath());
    }
};

}  // namespace

// Every test program starts with the project as its package and an empty writable folder of its own.
int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    char folder[] = "/tmp/talvek-test-XXXXXX";
    if (!mkdtemp(folder)) return EXIT_FAILURE;
    // One level down, because the key chain lies beside the writable folder.
    const std::string data = std::string(folder) + "/data";
    std::filesystem::create_directory(data);
    engine::FileUtils::setRoots(".", data);
    testing::UnitTest::GetInstance()->listeners().Append(new GameResetter);
    int result = RUN_ALL_TESTS();
    // A thread that outlives the tests may still be writing there.
    std::error_code error;
    for (int tries = 0; tries < 10 && (std::filesystem::remove_all(folder, error), error); ++tries) {
    }
    if (__lsan_do_recoverable_leak_check && __lsan_do_recoverable_leak_check()) result = EXIT_FAILURE;
    // Detached threads and the Java VM still use what destructors at exit would take away.
    std::fflush(nullptr);
    _exit(result);
}
