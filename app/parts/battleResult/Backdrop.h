#pragma once

#include "lib/Names.h"

namespace engine {
class SceneNode;
}

namespace talvek::parts {

// Darkens all that its parent covers, fading in.
SceneNode* createBackdrop(float x, float y);

}  // namespace talvek::parts
