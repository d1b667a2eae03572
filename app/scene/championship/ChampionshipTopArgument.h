#pragma once

#include "engine/base/RefCounted.h"

namespace talvek::scene {

struct ChampionshipTopArgument : engine::RefCounted {
    // Where its return button leads.
    enum ReturnType : int { TO_HOME, TO_ARENA };
    int returnType = TO_HOME;
};

}  // namespace talvek::scene
