/*
 * Keeps a bounded journal of lines and the list of steps that advance calls in the order of their
 * registration. A line is tidied before it is stored, and asked tidies its text in the same way,
 * so that the two can match. The journal's mutex guards its lines; the list of steps has no lock.
 */
#include "engine/kit/Kit.h"

#include <algorithm>
#include <deque>
#include <mutex>
#include <string_view>

#include "engine/file/FileUtils.h"

namespace engine::kit {

namespace {
constexpr size_t MAX_LINES = 10000;
// Calls that carry receipts, tokens, passwords or what is kept in the key chain, and how many of their first arguments
// may be shown.
struct SecretCall {
    std::string_view name;
    int shown;
};
constexpr SecretCall SECRET_CALLS[] = {
    {"setStringForKeyExternalStorage", 1},
    {"getStringForKeyExternalStorage", 1},
    {"consumeProduct", 0},
    {"finishedPurchase", 0},
    {"nativeOnGotToken", 1},
    {"nativeDoneCallback", 0},
    {"copyText", 0},
};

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
    // An empty text is found at every place, so the loop would not end.
    if (from.empty()) return;
    for (size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size()) text.replace(at, from.size(), to);
}

// "java consumeProduct|receipt|signature" becomes "java consumeProduct|[7]|[9]".
std::string hideSecrets(const std::string& line) {
    // Without a bar the whole line is the call.
    size_t end = std::min(line.find('|'), line.size());
    const std::string_view call = std::string_view(line).substr(0, end);
    // Without a space the search gives npos, and adding 1 wraps it to 0: the whole call is the
    // name.
    const std::string_view name = call.substr(call.find_last_of(' ') + 1);
    const auto* const secret =
        std::find_if(std::begin(SECRET_CALLS), std::end(SECRET_CALLS), [=](const SecretCall& each) { return each.name == name; });
    if (secret == std::end(SECRET_CALLS)) return line;

    std::string result(call);
    for (int argument = 0; end < line.size(); ++argument) {
        const size_t begin = end + 1;
        end = std::min(line.find('|', begin), line.size());
        const std::string text = line.substr(begin, end - begin);
        // With one argument shown, "|key|value" becomes "|key|[5]". An empty argument stays empty.
        result += "|" + (argument < secret->shown || text.empty() ? text : "[" + std::to_string(text.size()) + "]");
    }
    return result;
}

// As lines stand in the journal: the same on every machine, in one piece, and fit to be shown.
std::string tidy(std::string line) {
    // Comes first, so that the lengths are those of the arguments as passed, before paths are cut
    // and line breaks grow to two characters.
    line = hideSecrets(line);
    replaceAll(line, FileUtils::writablePath(), "");
    replaceAll(line, "\n", "\\n");
    return line;
}

std::vector<std::function<void(float)>>& steps() {
    // Made on first use, whichever file's initialiser comes first.
    static auto* const steps = new std::vector<std::function<void(float)>>;
    return *steps;
}
}  // namespace

void advance(float seconds) {
    // A step must not register another one: a growing vector would move its elements under this
    // loop.
    for (const auto& step : steps()) step(seconds);
}

void onAdvance(std::function<void(float)> step) { steps().push_back(std::move(step)); }

void log(const std::string& line) {
    // Tidied before locking, so other threads wait only for the insertion.
    std::string entry = tidy(line);
    auto& journal = theJournal();
    const std::lock_guard lock(journal.mutex);
    journal.lines.push_back(std::move(entry));
    // Each call adds one line, so dropping one is enough to keep the limit.
    if (journal.lines.size() > MAX_LINES) journal.lines.pop_front();
}

int asked(const std::string& text) {
    // An empty text counts every line.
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
