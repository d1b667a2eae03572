#pragma once

#include <array>

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Six stars at fixed places of a layout, the lit ones sparkling.
class RareStarSix : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "RareStarSix";
    void setRarity(int count, bool showEmpty);
    // Runes have four stars in the middle; the outer two come last and are hidden until then.
    void setRuneState();

private:
    // The numbers of the members, in the order in which they are lit.
    std::array<int, 6> _order{1, 2, 3, 4, 5, 6};
};

}  // namespace talvek::parts
