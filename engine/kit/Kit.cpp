#include "engine/kit/Kit.h"

#include <algorithm>
#include <deque>
#include <mutex>

#include "engine/file/FileUtils.h"

namespace engine::kit {

namespace {
constexpr size_t MAX_LINES = 10000;

struct Journal {
    std::mutex mutex;
    std::deque<std::string> lines;
};

// Never destroyed: detached threads write until the process ends.
Journal& theJournal() {
    static auto* const journal = new Journal;
    return *journal;
}

void replaceAll(std::string& text, const std::string& from, const std::string& to) {
    if (from.empty()) return;
    for (size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size()) text.replace(at, from.size(), to);
}

// As lines stand in the journal: the same on every machine, and in one piece.
std::string tidy(std::string line) {
    replaceAll(line, FileUtils::writablePath(), "");
    replaceAll(line, "\n", "\\n");
    return line;
}

std::vector<std::function<void(float)>>& steps() {
    static auto* const steps = new std::vector<std::function<void(float)>>;
    return *steps;
}
}  // namespace

void advance(float seconds) {
    for (const auto& step : steps()) step(seconds);
}

void onAdvance(std::function<void(float)> step) { steps().push_back(std::move(step)); }

void log(const std::string& line) {
    std::string entry = tidy(line);
    auto& journal = theJournal();
    const std::lock_guard lock(journal.mutex);
    journal.lines.push_back(std::move(entry));
    if (journal.lines.size() > MAX_LINES) journal.lines.pop_front();
}

int asked(const std::string& text) {
    const std::string wanted = tidy(text);
    auto& journal = theJournal();
    const std::lock_guard lock(journal.mutex);
    return static_cast<int>(std::count_if(journal.lines.begin(), journal.lines.end(),
                                          [&](const std::string& line) { return line.find(wanted) != std::string::npos; }));
}

std::vector<std::string> journal() {
    auto& journal = theJournal();
    const std::lock_guard lock(journal.mutex);
    return {journal.lines.begin(), journal.lines.end()};
}

void clearLog() {
    auto& journal = theJournal();
    const std::lock_guard lock(journal.mutex);
    journal.lines.clear();
}

}  // namespace engine::kit
