/*
 * Rules out touches on hidden or clipped nodes by climbing from the parent to the root and testing
 * each window in its own space.
 */
#include "engine/widget/Reach.h"

#include "engine/scene/SceneNode.h"

namespace engine {

bool touchReaches(const SceneNode* node, const Vec2& point) {
    if (!node->isShown()) return false;
    for (const SceneNode* above = node->getParent(); above; above = above->getParent()) {
        if (!dynamic_cast<const TouchWindow*>(above)) continue;
        if (!Rect(Vec2(), above->getContentSize()).contains(above->toLocal(point))) return false;
    }
    return true;
}

}  // namespace engine
