#pragma once

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A plain bar of the quest energy that grows when the player refills it.
class StaminaGuage : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "StaminaGuage";
    // As the server last said.
    void setup();
    void animate(int add);

private:
    void showNumber(int energy);
};

}  // namespace talvek::parts
