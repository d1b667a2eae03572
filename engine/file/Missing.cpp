#include "engine/file/Missing.h"

#include <mutex>
#include <set>

namespace engine::missing {

namespace {

// Names may come from scripts and servers.
constexpr size_t MOST_LINES = 2000;

struct List {
    std::mutex mutex;
    std::set<std::string> lines;
};

// Never destroyed: workers may still load while the process ends.
List& list() {
    static auto* const instance = new List;
    return *instance;
}

}  // namespace

void note(const char* kind, const std::string& name) {
    const std::lock_guard lock(list().mutex);
    if (!name.empty() && list().lines.size() < MOST_LINES) list().lines.insert(kind + (" " + name));
}

std::vector<std::string> all() {
    const std::lock_guard lock(list().mutex);
    return {list().lines.begin(), list().lines.end()};
}

}  // namespace engine::missing
