#pragma once

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::parts {

// Adds what opens on a parent, above all popups that are open there, so that it can be seen. Its own z-order is the least
// that it gets.
void addOnTop(SceneNode* parent, SceneNode* popup);
// The z-order that it would get.
int zOrderOnTop(const SceneNode& parent, int least);
// Whether any is open there.
bool isCovered(const SceneNode& parent);

}  // namespace talvek::parts
