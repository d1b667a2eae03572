// From the start of the program to the first picture of the title, warm, and what takes the time. Fails above two
// seconds. There is no server, so nothing waits for one.
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <string>

#include "app/GameApplication.h"
#include "engine/file/FileUtils.h"
#include "engine/host/Jni.h"

using namespace talvek;

namespace {

using Clock = std::chrono::steady_clock;

constexpr double MAX_SECONDS = 2;

const Clock::time_point start = Clock::now();
Clock::time_point last = start;

double secondsSince(Clock::time_point begin) { return std::chrono::duration<double>(Clock::now() - begin).count(); }

void note(const char* step) {
    std::printf("%-16s %7.1f ms\n", step, secondsSince(last) * 1000);
    last = Clock::now();
}

}  // namespace

int main() {
    if (!Jni::startVm()) return 1;
    note("Java VM");
    GameApplication::onLaunchStep = note;
    const std::string data = std::filesystem::temp_directory_path() / "talvek-launch";
    const int code =
        Application::getInstance()->run({"--offscreen", "--assets", PACKAGE, "--data", data, "--do", "scene Title; frames 1"});
    note("first picture");
    const double seconds = secondsSince(start);
    std::printf("%-16s %7.1f ms\n", "all", seconds * 1000);
    std::fflush(nullptr);
    _exit(code != 0 || seconds > MAX_SECONDS);
}
