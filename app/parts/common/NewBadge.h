#pragma once

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Marks what the player hasn't seen yet.
class NewBadge : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "NewBadge";
    static NewBadge* create() { return dynamic_cast<NewBadge*>(createFromFile("ccbi/parts/common/NewBadge.ccbi")); }
};

}  // namespace talvek::parts
