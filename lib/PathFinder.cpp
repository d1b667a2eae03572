/*
 * Lists a folder's entries and keeps track of the folder being browsed. `setCurrentDirectory`
 * works out the new path, always closed with "/", and has `readDirectory` refill the entries.
 */
#include "lib/PathFinder.h"

#include <dirent.h>
#include <sys/stat.h>

#include <algorithm>
#include <memory>

#include "engine/file/FileUtils.h"
#include "lib/Names.h"

namespace talvek {

namespace {

bool endsWith(const std::string& text, const std::string& end) {
    return text.size() >= end.size() && text.compare(text.size() - end.size(), end.size(), end) == 0;
}

// `lstat` does not follow links, so a link to a folder counts as a file and must pass the filters.
bool isDirectory(const std::string& path) {
    struct stat status {};
    return lstat(path.c_str(), &status) == 0 && S_ISDIR(status.st_mode);
}

}  // namespace

void PathFinder::setCurrentDirectory(const std::string& directory) {
    if (!endsWith(directory, ".")) {
        // Replaces the whole path; a bare name from the entries is not joined to the current
        // folder.
        _directory = directory;
    } else if (endsWith(directory, "..")) {
        // The closing "/" and the last name.
        for (int i = 0; i < 2; i++) _directory.resize(std::min(_directory.size(), _directory.rfind('/')));
    }
    if (!endsWith(_directory, "/")) _directory += '/';
    readDirectory(_directory, _entries);
}

void PathFinder::readDirectory(const std::string& path, std::vector<Stat>& out) const {
    out.clear();
    const bool isRoot = path == "/";
    const std::string folder = isRoot ? path : FileUtils::fullPath(endsWith(path, "/") ? path.substr(0, path.size() - 1) : path);
    if (folder.empty()) return;
    const std::unique_ptr<DIR, int (*)(DIR*)> listing(opendir(folder.c_str()), closedir);
    if (!listing) return;
    while (const dirent* entry = readdir(listing.get())) {
        const std::string name = entry->d_name;
        const bool directory = isDirectory(folder + "/" + name);
        if (directory || passes(name)) out.push_back({directory, name});
    }
}

bool PathFinder::passes(const std::string& name) const {
    return _filters.empty() || std::any_of(_filters.begin(), _filters.end(),
                                           [&](const std::string& filter) { return name.find(filter) != std::string::npos; });
}

}  // namespace talvek
