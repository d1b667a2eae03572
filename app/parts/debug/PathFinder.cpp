/*
 * Makes a folder browser of the text list: the entries of a folder become the texts, and a tapped
 * text is looked up among them to open a folder or report a file.
 */
#include "app/parts/debug/PathFinder.h"

#include <algorithm>

namespace talvek::parts {

void PathFinder::setCurrentDirectory(const std::string& directory) {
    std::vector<std::string> names;
    if (!directory.empty()) {
        _finder.setCurrentDirectory(directory);
        for (const auto& entry : _finder.getEntries()) names.push_back(entry.name);
    }
    setTextList(std::move(names));
}

void PathFinder::onEnter() {
    StringSelector::onEnter();
    // Takes the place of a selectCallback set before, at each entry.
    selectCallback = [this](StringSelector*, const char* name) { select(name); };
}

void PathFinder::select(const std::string& name) {
    if (!fileSelectedCallback) return;
    const auto& entries = _finder.getEntries();
    const auto entry = std::find_if(entries.begin(), entries.end(), [&](const auto& e) { return e.name == name; });
    if (entry == entries.end()) return call(fileSelectedCallback, this, name);
    // Joined as they are, so the directory has to end with its separator.
    const std::string path = _finder.getCurrentDirectory() + name;
    if (entry->isDirectory)
        setCurrentDirectory(path);
    else
        call(fileSelectedCallback, this, path);
}

}  // namespace talvek::parts
