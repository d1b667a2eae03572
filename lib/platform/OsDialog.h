#pragma once

#include <string>
#include <vector>

namespace talvek {

// File dialogs and other programs exist on desktops only; here every answer is empty.
class OsDialog {
public:
    static std::string runModalForOpenFile(const std::string&) { return {}; }
    static std::string runModalForOpenDirectory(const std::string&) { return {}; }
    static std::string runModalForSaveFile(const std::string&) { return {}; }
};

class OsTask {
public:
    static std::string launch(const std::string&, const std::vector<std::string>&) { return {}; }
};

}  // namespace talvek
