#pragma once

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::parts {

class PopupFrame;

// Adds what opens on a parent, above all popups that are open there, so that it can be seen. Its own z-order is the least
// that it gets. Fingers that are down let go of what lies beneath.
void addOnTop(SceneNode* parent, SceneNode* popup);
// Opens it so that the folded chat lies beneath it, too. Does nothing for null.
void openOnTop(PopupFrame* popup, SceneNode* parent = nullptr);
// The z-order that it would get.
int zOrderOnTop(const SceneNode& parent, int least);
// Whether any is open there.
bool isCovered(const SceneNode& parent);

}  // namespace talvek::parts
