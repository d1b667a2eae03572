/*
 * Finds files by probing the disk anew for each name, and confines changes to the writable root.
 * Reads resolve their name with `fullPath` and then fill one growing buffer; changes first pass
 * `changeablePath`, and a write fills a temporary file that is renamed over its target. The
 * folders live in one shared record whose mutex is held only while strings are copied or replaced,
 * not during disk access. Until `setRoots` has named a writable root, changes are refused.
 */
#include "engine/file/FileUtils.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <mutex>

#include "engine/base/Text.h"

namespace engine {

namespace {

constexpr mode_t PERMISSIONS = 0770;
constexpr auto TEMPORARY_FOLDER = ".tmp/";

// Each string in here is empty or ends in "/", so paths are joined by plain appending.
struct Places {
    std::mutex mutex;
    std::string package, writable;
    std::vector<std::string> searchPaths{""}, resolutionFolders{""};
};

// Never destroyed: workers may still read files while the process ends.
Places& places() {
    static Places* const instance = new Places;
    return *instance;
}

std::atomic<bool> missingFileNotice{true};

bool isAbsolute(const std::string& path) { return !path.empty() && path[0] == '/'; }

// An empty path stays empty, since a "/" would turn it into the root of the file system; "img"
// becomes "img/".
std::string asFolder(std::string path) {
    if (!path.empty() && path.back() != '/') path += '/';
    return path;
}

// An empty path means the working directory. The "." and ".." parts are resolved by text, because
// `changeablePath` compares the root as a plain prefix: "/data/./game" becomes "/data/game/".
std::string absoluteFolder(const std::string& path) {
    std::error_code error;
    return asFolder(std::filesystem::absolute(path.empty() ? "." : path, error).lexically_normal());
}

// The status of what `fullPath` finds; false when there is nothing.
bool findStatus(const std::string& name, struct stat& status) {
    const std::string path = FileUtils::fullPath(name);
    return !path.empty() && stat(path.c_str(), &status) == 0;
}

// Where a change may happen: the tidied path below the writable path, or "" when `path` leads anywhere else. The
// writable path itself comes back as it is, with its "/" at the end.
std::string changeablePath(const std::string& path) {
    const std::string root = FileUtils::writablePath();
    // System calls stop at a zero byte, so they would act on a shorter path than the one checked
    // here.
    if (root.empty() || path.find('\0') != std::string::npos) return {};
    if (path + '/' == root) return root;
    // The root's closing "/" takes part in the comparison: with the root "/data/", the path
    // "/database/x" does not match.
    if (path.compare(0, root.size(), root) != 0) return {};
    std::string result = root;
    for (size_t at = root.size(); at < path.size();) {
        const size_t end = std::min(path.find('/', at), path.size());
        const std::string part = path.substr(at, end - at);
        at = end + 1;
        if (part == "..") return {};
        if (part.empty() || part == ".") continue;
        // The root brings its own "/", so only later parts need one: "/data/a//./b/" becomes
        // "/data/a/b", and "/data/." comes out as the root itself.
        if (result.size() > root.size()) result += '/';
        result += part;
    }
    return result;
}

// Only the root keeps a "/" at its end. The argument must not be empty, so callers test that
// first.
bool isRoot(const std::string& changeable) { return changeable.back() == '/'; }

// The results of `mkdir` are ignored, as a folder that exists already is no failure; the final
// `stat` decides. For "/a/b" it makes "/a", then "/a/b".
bool createFolders(const std::string& path) {
    for (size_t end = path.find('/', 1); end != std::string::npos; end = path.find('/', end + 1))
        mkdir(path.substr(0, end).c_str(), PERMISSIONS);
    mkdir(path.c_str(), PERMISSIONS);
    struct stat status;
    return stat(path.c_str(), &status) == 0 && S_ISDIR(status.st_mode);
}

std::string parentOf(const std::string& path) { return path.substr(0, path.rfind('/')); }

// A single `write` may take only some of the bytes or be interrupted by a signal, hence the loop.
// With size 0 it succeeds without looking at `bytes`.
bool writeAll(int file, const void* bytes, size_t size) {
    const char* at = static_cast<const char*>(bytes);
    while (size > 0) {
        const ssize_t count = ::write(file, at, size);
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        at += count;
        size -= size_t(count);
    }
    return true;
}

// Reads to the file's end into the memory that `grow(size)` gives, whose earlier content must survive its next call.
// The number of bytes read; 0 when that fails.
template <class Grow>
size_t readAll(const std::string& name, Grow grow) {
    const std::string path = FileUtils::fullPath(name);
    const int file = path.empty() ? -1 : open(path.c_str(), O_RDONLY | O_CLOEXEC);
    size_t size = 0;
    bool good = false;
    struct stat status;
    if (file >= 0 && fstat(file, &status) == 0 && !S_ISDIR(status.st_mode)) {
        // The byte more lets the last `read` see the end without another allocation.
        size_t room = size_t(status.st_size) + 1;
        char* memory = grow(room);
        // A file of 10 bytes gets room for 11: the first read may bring all 10, the next finds the
        // end. If the file has grown meanwhile, the room doubles to 22. Success therefore always
        // leaves `size` below `room`, which `readData` relies on.
        while (memory) {
            const ssize_t count = ::read(file, memory + size, room - size);
            if (count < 0 && errno == EINTR) continue;
            good = count == 0;
            if (count <= 0) break;
            size += size_t(count);
            if (size == room) memory = grow(room *= 2);
        }
    }
    if (file >= 0) close(file);
    if (!good && missingFileNotice) logLine("cannot read file: %s", name.c_str());
    return good ? size : 0;
}

}  // namespace

void FileUtils::setRoots(const std::string& package, const std::string& writable) {
    // An empty `writable` must not reach `absoluteFolder`, which would make the working directory
    // writable.
    const std::string root = writable.empty() ? "" : absoluteFolder(writable);
    {
        // This block must end before `removeDirectory`, which takes the same mutex again through
        // `writablePath` and would lock up.
        Places& all = places();
        const std::lock_guard lock(all.mutex);
        all.package = absoluteFolder(package);
        all.writable = root;
    }
    // What an earlier process could not finish.
    removeDirectory(root + TEMPORARY_FOLDER);
}

std::string FileUtils::writablePath() {
    Places& all = places();
    const std::lock_guard lock(all.mutex);
    return all.writable;
}

void FileUtils::setSearchPaths(const std::vector<std::string>& paths) {
    std::vector<std::string> folders;
    for (const std::string& path : paths) folders.push_back(asFolder(path));
    Places& all = places();
    const std::lock_guard lock(all.mutex);
    all.searchPaths = std::move(folders);
}

std::vector<std::string> FileUtils::searchPaths() {
    Places& all = places();
    const std::lock_guard lock(all.mutex);
    return all.searchPaths;
}

// With an empty list `fullPath` has no candidates and finds no relative name; "" stands for the
// plain directory.
void FileUtils::setResolutionFolders(const std::vector<std::string>& names) {
    std::vector<std::string> folders;
    for (const std::string& name : names) folders.push_back(asFolder(name));
    Places& all = places();
    const std::lock_guard lock(all.mutex);
    all.resolutionFolders = std::move(folders);
}

std::string FileUtils::fullPath(const std::string& name) {
    if (name.empty() || isAbsolute(name)) return name;
    const size_t fileAt = name.rfind('/') + 1;  // 0 without a directory
    std::vector<std::string> candidates;
    {
        Places& all = places();
        const std::lock_guard lock(all.mutex);
        for (const std::string& path : all.searchPaths)
            for (const std::string& folder : all.resolutionFolders) {
                // With package "/app/", search path "res/", folder "hd/" and name "ui/a.png" this
                // gives "/app/res/ui/hd/a.png". Earlier search paths win over later ones, whatever
                // the folder.
                std::string& candidate = candidates.emplace_back(isAbsolute(path) ? "" : all.package);
                candidate.append(path).append(name, 0, fileAt).append(folder).append(name, fileAt, std::string::npos);
            }
    }
    struct stat status;
    for (std::string& candidate : candidates)
        if (stat(candidate.c_str(), &status) == 0) return std::move(candidate);
    return {};
}

bool FileUtils::fileExists(const std::string& name) {
    struct stat status;
    return findStatus(name, status) && S_ISREG(status.st_mode);
}

bool FileUtils::isDirectory(const std::string& name) {
    struct stat status;
    return findStatus(name, status) && S_ISDIR(status.st_mode);
}

ByteBuffer FileUtils::readData(const std::string& name) {
    char* memory = nullptr;
    const size_t size = readAll(name, [&](size_t room) {
        // A failed `realloc` leaves the old block allocated, so `memory` changes only on success.
        char* const larger = static_cast<char*>(std::realloc(memory, room));
        if (larger) memory = larger;
        return larger;
    });
    // The zero lies behind the counted bytes, inside the spare room. Without content there may be
    // no block at all.
    if (size > 0) memory[size] = 0;
    ByteBuffer result;
    result.takeOver(memory, size);
    return result;
}

std::string FileUtils::readText(const std::string& name) {
    std::string text;
    text.resize(readAll(name, [&](size_t room) {
        text.resize(room);
        return text.data();
    }));
    return text;
}

void FileUtils::setMissingFileNotice(bool on) { missingFileNotice = on; }

bool FileUtils::write(const std::string& path, const void* bytes, size_t size) {
    const std::string target = changeablePath(path);
    // `changeablePath` drops a closing "/", so the original path has to be asked whether it names
    // a folder.
    if (target.empty() || isRoot(target) || path.back() == '/') return false;

    // Not beside the target: whoever lists that directory takes every name in it for a finished file.
    static std::atomic<unsigned> number{0};
    const std::string folder = writablePath() + TEMPORARY_FOLDER;
    // Process id and counter keep simultaneous writes apart, also those to the same target.
    const std::string temporary = folder + std::to_string(getpid()) + "-" + std::to_string(number++);
    const auto create = [&] { return open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, PERMISSIONS); };
    int file = create();
    if (file < 0 && createFolders(folder)) file = create();
    if (file < 0) return false;

    bool good = writeAll(file, bytes, size);
    // `close` comes first in the condition so that it also runs after a failed write; it can
    // report an error of its own.
    good = close(file) == 0 && good;
    const auto moveOver = [&] { return std::rename(temporary.c_str(), target.c_str()) == 0; };
    // Renaming replaces the old file in one step, so readers meet either the old content or the
    // new. Parent folders are made only when the first attempt fails.
    good = good && (moveOver() || (createFolders(parentOf(target)) && moveOver()));
    if (!good) unlink(temporary.c_str());
    return good;
}

bool FileUtils::createDirectory(const std::string& path) {
    // The root itself is accepted here, unlike in the other changes, so it can be created too.
    const std::string target = changeablePath(path);
    return !target.empty() && createFolders(target);
}

bool FileUtils::removeFile(const std::string& path) {
    const std::string target = changeablePath(path);
    if (target.empty() || isRoot(target)) return false;
    // ENOENT and ENOTDIR mean that nothing lies at this path, which counts as removed. A directory
    // gives false.
    return unlink(target.c_str()) == 0 || errno == ENOENT || errno == ENOTDIR;
}

bool FileUtils::removeDirectory(const std::string& path) {
    const std::string target = changeablePath(path);
    if (target.empty() || isRoot(target)) return false;
    std::error_code error;
    // A missing target is no error for `remove_all`, so the answer is true then; a plain file is
    // deleted as well.
    std::filesystem::remove_all(target, error);
    return !error;
}

}  // namespace engine
