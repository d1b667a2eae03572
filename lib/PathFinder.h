#pragma once

#include <string>
#include <vector>

namespace talvek {

// Lists folders, one after another, as a player of files would browse them.
class PathFinder {
public:
    struct Stat {
        bool isDirectory = false;
        // Without the folder.
        std::string name;
    };

    virtual ~PathFinder() = default;

    // Only files whose name has one of these texts in it are listed; without any, all are.
    void addExtensionFilter(const std::string& text) { _filters.push_back(text); }
    void clearExtensionFilter() { _filters.clear(); }

    // Goes to a folder and lists it. ".." leads one level up, "." stays.
    void setCurrentDirectory(const std::string& directory);
    // Ends in "/".
    const std::string& getCurrentDirectory() const { return _directory; }
    const std::vector<Stat>& getEntries() const { return _entries; }

    // In the system's order, "." and ".." among them. Empty for a folder that can't be read.
    void readDirectory(const std::string& path, std::vector<Stat>& out) const;

private:
    bool passes(const std::string& name) const;

    std::vector<Stat> _entries;
    std::string _directory;
    std::vector<std::string> _filters;
};

}  // namespace talvek
