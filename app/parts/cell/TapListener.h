#pragma once

#include <functional>

#include "engine/event/Touch.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::parts {

// Tells when a finger taps the node. Lists below get the same touches, and a finger that drags them is no tap.
void addTapListener(SceneNode* node, std::function<void(Touch* touch)> onTap);

// The node takes every touch of the screen that nothing above it wants, and tells when the finger lifts.
void addScreenTapListener(SceneNode* node, std::function<void()> onTap);

// Nothing below the node hears of a touch that it takes.
void addModalListener(SceneNode* node, std::function<bool(Touch* touch)> takes);

}  // namespace talvek::parts
