#pragma once

#include "engine/widget/Widget.h"
#include "lib/Names.h"

namespace engine {
class ListView;
}

// Lists and page views take only widgets, so any other node lies in one of these.
namespace talvek::parts {

// The content keeps its position. Without one the holder is a gap, or is filled later.
Widget* createHolder(const Size& size, SceneNode* content = nullptr);
// A holder at the end of the list.
Widget* addHolder(ListView* list, const Size& size, SceneNode* content = nullptr);

}  // namespace talvek::parts
