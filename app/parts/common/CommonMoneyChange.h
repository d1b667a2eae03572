#pragma once

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// An amount of money before and after something is bought or sold.
class CommonMoneyChange : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "CommonMoneyChange";
    static CommonMoneyChange* create();
    // Below 0 afterwards means that the player can't pay.
    void setup(long long before, long long after);
};

}  // namespace talvek::parts
