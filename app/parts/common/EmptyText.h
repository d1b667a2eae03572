#pragma once

#include <string>

#include "engine/base/Color.h"
#include "lib/Names.h"

namespace engine {
class ScrollView;
}

namespace talvek::parts {

constexpr Color4B EMPTY_TEXT_COLOR{0x5d, 0x70, 0x84, 0xff};

// What any list or table says in its middle for as long as it has no rows. Give the text once the rows are known: a list
// that still loads, or that could not be loaded, is not an empty one. "" takes it back.
void setEmptyText(ScrollView* list, const std::string& text, const Color4B& color = EMPTY_TEXT_COLOR);

}  // namespace talvek::parts
