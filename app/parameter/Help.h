#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace talvek::parameter {

// A topic of the game's help: a page, or a list of further topics.
class Help {
public:
    static constexpr int32_t ROOT_ID = 1;
    static constexpr int32_t PRODUCE_ROOT_ID = 5;

    Help(int32_t id, std::vector<int32_t> nextHelpIds, std::string title, std::string path);

    // Null for an unknown id.
    static const Help* findHelp(int id);
    std::vector<const Help*> findNextHelps() const;

    int32_t id;
    std::vector<int32_t> nextHelpIds;
    std::string title;
    // The page; empty for a list.
    std::string path;

    static const std::vector<Help> s_helps;
};

}  // namespace talvek::parameter
