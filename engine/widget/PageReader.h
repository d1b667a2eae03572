#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

// What stands on lines of its own in a web page.
struct PagePiece {
    enum Kind { TEXT, HEADING, SUBHEADING, ITEM, PICTURE };
    Kind kind = TEXT;
    // Of a picture its address, as it is written.
    std::string text;
    // Where it leads; empty for most.
    std::string link;
    // A picture's, in any unit.
    Size size;
};

// Takes the words, the links, and the pictures that name their size out of a page, whatever state that is in. What lies
// beyond a notice's usual length is left out.
std::vector<PagePiece> readPage(const std::string& page);

}  // namespace engine
