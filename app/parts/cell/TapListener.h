#pragma once

#include <functional>

#include "engine/event/Touch.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::parts {

// Tells when a finger taps the node. Lists below get the same touches, and a finger that drags them is no tap.
void addTapListener(SceneNode* node, std::function<void(Touch* touch)> onTap);

}  // namespace talvek::parts
