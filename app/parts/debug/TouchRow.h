#pragma once

#include <functional>
#include <string>

#include "engine/text/Label.h"
#include "engine/widget/Widget.h"
#include "lib/Names.h"

namespace talvek::parts {

// A plain row for the lists of the developers' scenes. It reports each touch that begins in it, and the list still scrolls.
Widget* createTouchRow(const std::string& text, int tag, float width, std::function<void(int tag, Label* label)> onTouch);

}  // namespace talvek::parts
