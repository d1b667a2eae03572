/*
 * Logs a failed assertion the first time its place and expression come up, remembering the texts
 * in a set.
 */
#include "lib/Assert.h"

#include <mutex>
#include <set>
#include <string>

#include "engine/base/Text.h"

namespace talvek {

void assertFailed(const char* expression, const char* file, int line) {
    static std::mutex mutex;
    // Stays for the threads that outlive `main`.
    static auto* const told = new std::set<std::string>;
    // Built before the lock, which then covers just the set and the log line.
    const std::string text = engine::format("%s:%d: %s", file, line, expression);
    const std::lock_guard lock(mutex);
    if (told->insert(text).second) engine::logLine("Assertion failed: %s", text.c_str());
}

}  // namespace talvek
