// The updater of the cached assets on 3,000 files of 10 to 200 KB, beside curl with the same list and as many transfers at
// a time.

#include <sys/wait.h>
#include <zlib.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <thread>
#include <unordered_map>

#include "bench/AnswerServer.h"
#include "bench/Memory.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Engine.h"
#include "lib/AssetBundle/AssetBundle.h"
#include "lib/Cipher.h"
#include "lib/StringUtil.h"

using namespace talvek;

namespace {

// The updater and curl each fetch the whole list once per round, besides curl's run before the
// first.
constexpr int FILES = 3000, ROUNDS = 5;
constexpr size_t SMALLEST = 10000, LARGEST = 200000;

struct Result {
    double seconds, megabytes;
};

// Server, curl's list and the final count all take their names from here, so they agree. File 123
// is "2d/23/123.png"; the 50 folders hold 60 files each.
std::string pathOf(int i) { return format("2d/%d/%d.png", i % 50, i); }
// The remainder is taken before the sum, so sizes run from 10,000 to 199,999. File 1 has 17,919
// bytes; file 24 wraps round, as 190,056 leaves 56, and has 10,056. The sizes are the same in
// every run, which keeps runs comparable.
size_t sizeOf(int i) { return SMALLEST + size_t(i) * 7919 % (LARGEST - SMALLEST); }

// In the server's process.
AnswerServer::Answers prepare() {
    // Static, because the function returned below still reads it after `prepare` has ended.
    static std::unordered_map<std::string, std::string> files;
    std::string noise;
    // One stretch of noise serves all files, each starting a byte after the last. The longest
    // reach is below 2,999 + 200,000, so no `substr` is cut short. The top byte is used because
    // the low bits of such a generator repeat soon.
    for (uint32_t value = 1; noise.size() < LARGEST + FILES; value = value * 1664525 + 1013904223) noise += char(value >> 24);
    std::string list = "{\"assets\":{";
    for (int i = 0; i < FILES; ++i) {
        const std::string& file = files[pathOf(i)] = noise.substr(size_t(i), sizeOf(i));
        const std::string md5 = StringUtil::encodeHexString(Cipher::md5(file.data(), file.size()));
        list += format("%s\"%s\":{\"md5\":\"%s\",\"size\":%zu}", i ? "," : "", pathOf(i).c_str(), md5.c_str(), file.size());
    }
    list += "}}";
    // Room for the worst case; `compress` then puts the true length in `length`, and the rest is
    // cut off.
    std::string packed(compressBound(list.size()), 0);
    uLongf length = packed.size();
    compress(reinterpret_cast<Bytef*>(packed.data()), &length, reinterpret_cast<const Bytef*>(list.data()), list.size());
    files["project.manifest"] = packed.substr(0, length);
    // This is the size of the list unpacked, which a zlib stream does not tell by itself.
    files["version.manifest"] = format("{\"version\":\"1\",\"projectFileSize\":%zu}", list.size());
    return [](const std::string& path) -> const std::string& { return files[path]; };
}

// Calls `wait` about every 5 ms until it returns true, and reads the peak memory in between. An
// ended process has no such figure and gives 0, so the maximum keeps the last good one.
template <class Wait>
Result measure(pid_t process, Wait wait) {
    const auto start = std::chrono::steady_clock::now();
    double megabytes = 0;
    while (!wait()) {
        megabytes = std::max(megabytes, memoryOf(process, "VmHWM"));
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return {std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(), megabytes};
}

Result runUpdater(const std::string& url) {
    // Otherwise the peak of an earlier round would count for this one.
    forgetPeak();
    const auto bundle = RefPtr<AssetBundle>::adopt(new AssetBundle);
    bundle->initWithPath(url, "manage/assests.db", "");
    // The wait also drives the engine: each look runs one frame, so work that is done in frames
    // can go on.
    return measure(getpid(), [&] {
        Engine::getInstance()->frame(0);
        return bundle->isFinished();
    });
}

Result runCurl(const std::string& list) {
    const pid_t process = fork();
    if (process == 0) {
        // Curl's progress display would run into the table of results.
        std::freopen("/dev/null", "w", stderr);
        execlp("curl", "curl", "--parallel", "--parallel-max", "4", "--create-dirs", "--config", list.c_str(), nullptr);
        // Reached only if curl could not be started. `_exit` leaves the parent's buffered output,
        // copied by the fork, unwritten.
        _exit(1);
    }
    // `waitpid` gives 0 while curl runs; after that it also clears the process away. Curl's exit
    // status is ignored, as missing files show in the byte count.
    return measure(process, [&] { return waitpid(process, nullptr, WNOHANG) != 0; });
}

size_t countBytes(const std::string& folder) {
    size_t bytes = 0;
    for (int i = 0; i < FILES; ++i) {
        std::error_code error;
        // With an error code a missing file does not throw; it just adds nothing.
        const auto size = std::filesystem::file_size(folder + pathOf(i), error);
        if (!error) bytes += size;
    }
    return bytes;
}

}  // namespace

int main() {
    const AnswerServer server(prepare);
    // `mkdtemp` writes the real name over the X's, so this must be an array and not a literal.
    char folder[] = "/tmp/talvek-bench-XXXXXX";
    if (!mkdtemp(folder)) return 1;
    FileUtils::setRoots(".", folder);
    const std::string root = FileUtils::writablePath(), list = root + "list", fetched = root + "curl/";
    std::string lines;
    for (int i = 0; i < FILES; ++i) lines += "url=" + server.url() + pathOf(i) + "\noutput=" + fetched + pathOf(i) + "\n";
    FileUtils::write(list, lines.data(), lines.size());

    std::printf("%d files      updater             curl\n", FILES);
    // The first run, whoever makes it, also warms the machine up.
    runCurl(list);
    for (int round = 0; round < ROUNDS; ++round) {
        // Curl has to fetch everything again, and old files must not make up for missing ones in
        // the count.
        std::filesystem::remove_all(fetched);
        // The two run one after the other, so neither takes time from the other.
        const Result updater = runUpdater(server.url()), curl = runCurl(list);
        const size_t bytes = countBytes(root + "Caches/assets/");
        std::printf("%5.0f MB      %5.2f s %5.1f MB   %5.2f s %5.1f MB\n", double(bytes) / 1e6, updater.seconds,
                    updater.megabytes, curl.seconds, curl.megabytes);
        if (bytes != countBytes(fetched)) return std::puts("not all files are there"), 1;
        AssetBundle::cleanup();
    }
    std::filesystem::remove_all(folder);
    // `_exit` skips destructors and does not flush, so the table has to be written out first.
    std::fflush(nullptr);
    _exit(0);
}
