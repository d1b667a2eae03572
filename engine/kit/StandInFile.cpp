/*
 * Splits a short text into lines of words, from a path or from bytes in memory; the path form
 * reads the file and hands its bytes on. Content that is too long or not plain ASCII gives no
 * lines.
 */
#include "engine/kit/StandInFile.h"

#include <algorithm>

#include "engine/file/FileUtils.h"

namespace engine::kit {

namespace {
constexpr size_t MAX_SIZE = 64 * 1024;

bool isText(char c) { return c == '\n' || c == '\r' || c == '\t' || (c >= ' ' && c <= '~'); }
}  // namespace

Lines readStandIn(const std::string& path) {
    // Missing sounds are everyday; no notice.
    if (path.empty() || !FileUtils::fileExists(path)) return {};
    const ByteBuffer content = FileUtils::readData(path);
    return readStandIn(content.bytes(), content.size());
}

Lines readStandIn(const void* bytes, size_t size) {
    const char* place = static_cast<const char*>(bytes);
    const char* const end = place + size;
    // The size is tested first, so a big file is not scanned.
    if (size > MAX_SIZE || !std::all_of(place, end, isText)) return {};
    Lines lines;
    while (place != end) {
        const char* const lineEnd = std::find(place, end, '\n');
        std::vector<std::string> words;
        while (place != lineEnd) {
            // Takes tabs and the '\r' of a Windows line end as separators too. Several in a row
            // give empty words, which are skipped.
            const char* const wordEnd = std::find_if(place, lineEnd, [](char c) { return c <= ' '; });
            if (wordEnd != place) words.emplace_back(place, wordEnd);
            place = wordEnd == lineEnd ? lineEnd : wordEnd + 1;
        }
        if (!words.empty()) lines.push_back(std::move(words));
        // Steps over the '\n'; the last line may lack one.
        if (place != end) ++place;
    }
    return lines;
}

}  // namespace engine::kit
