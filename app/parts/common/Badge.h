#pragma once

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// How many news wait behind a button.
class Badge : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "Badge";
    // "99+" for more; hidden without any.
    void setString(int count);
};

}  // namespace talvek::parts
