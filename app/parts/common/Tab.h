#pragma once

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Base of the tabs in layouts: a touch on it makes a sound.
class Tab : public BuilderNode {
public:
    bool init() override {
        if (!BuilderNode::init()) return false;
        setSePlayable("se_1009");
        return true;
    }
};

}  // namespace talvek::parts
