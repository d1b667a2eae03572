#pragma once

#include <string>

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A layout that a battle builds again and again: its file is read once and then stays in memory. Null without one.
BuilderNode* createCachedLayout(const std::string& path);

}  // namespace talvek::parts
