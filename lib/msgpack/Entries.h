#pragma once

#include <string_view>
#include <vector>

namespace talvek::MsgPack {

// An entry of a packed array or map, still packed. Array entries have no name.
struct Entry {
    std::string_view name, packed;
};

// Opens one level of a large document, in place: whoever reads it branch by branch never holds all its values at once.
// False if the bytes are cut, false or no array or map. Entries of a map without a text as name are left out.
bool readEntries(std::string_view packed, std::vector<Entry>& out);

}  // namespace talvek::MsgPack
