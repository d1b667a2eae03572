#pragma once

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// The chance of an injury, the more alarming the higher it is.
class InjuryPercentage : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "InjuryPercentage";
    enum DangerousRate { HIGH, SOME, NONE };

    static InjuryPercentage* create();

    void run(int percent);
};

}  // namespace talvek::parts
