#pragma once

#include "app/parts/debug/StringSelector.h"
#include "lib/PathFinder.h"

namespace talvek::parts {

// For developers: walks through the device's folders until a file is tapped.
class PathFinder : public StringSelector {
public:
    static PathFinder* create() { return make<PathFinder>(); }

    // With the file's whole path. Without it, taps do nothing.
    std::function<void(PathFinder* finder, const std::string& path)> fileSelectedCallback;

    void addExtensionFilter(const std::string& extension) { _finder.addExtensionFilter(extension); }
    void clearExtensionFilter() { _finder.clearExtensionFilter(); }
    // An empty name shows nothing.
    void setCurrentDirectory(const std::string& directory);

    void onEnter() override;

private:
    void select(const std::string& name);

    talvek::PathFinder _finder;
};

}  // namespace talvek::parts
