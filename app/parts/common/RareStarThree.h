#pragma once

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Three stars at fixed places of a layout, the lit ones sparkling.
class RareStarThree : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "RareStarThree";
    void setRarity(int count);
};

}  // namespace talvek::parts
