// The game as tours play it: what a player's game passes over in silence makes this one fail. It takes the game's options.
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <set>

#include "engine/base/Text.h"
#include "engine/file/Missing.h"
#include "engine/host/Application.h"
#include "engine/host/Jni.h"
#include "engine/layout/LayoutReader.h"
#include "lib/Assert.h"
#include "tools/CoveredButtons.h"
#include "tools/wander/Wanderer.h"

// Read by the sanitizer at the start. The Java VM uses faults for its own work, and the size of its threads' variables is
// guessed wrongly.
extern "C" const char* __asan_default_options() { return "handle_segv=0:intercept_tls_get_addr=0:detect_leaks=0"; }

namespace {

constexpr int HAD_MISTAKES = 3;

std::mutex mistakesMutex;
std::set<std::string> mistakes;

// The run goes on, so that it shows all of them and its pictures.
void noteMistake(const std::string& text) {
    const std::lock_guard lock(mistakesMutex);
    if (!mistakes.insert(text).second) return;
    engine::logLine("MISTAKE %s", text.c_str());
    wander::noteInLog("MISTAKE " + text);
}

}  // namespace

// Takes the place of the library's.
void talvek::assertFailed(const char* expression, const char* file, int line) {
    noteMistake(engine::format("%s:%d: %s", file, line, expression));
}

int main(int count, char** arguments) {
    if (!engine::Jni::startVm()) return EXIT_FAILURE;
    engine::LayoutReader::setFaultListener(noteMistake);
    wander::teachSteps();
    watchCoveredButtons(noteMistake);
    const int code = engine::Application::getInstance()->run({arguments + 1, arguments + count});
    for (const std::string& line : engine::missing::all()) engine::logLine("Missing: %s", line.c_str());
    const std::lock_guard lock(mistakesMutex);
    // Detached threads and the Java VM still use what destructors at exit would take away.
    std::fflush(nullptr);
    _exit(code == 0 && !mistakes.empty() ? HAD_MISTAKES : code);
}
