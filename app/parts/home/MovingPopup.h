#pragma once

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::parts {

// Lets a node grow out of a point into the middle of the darkened screen, and shrink back there.
class MovingPopup : public SceneNode {
public:
    // On the running scene, where it takes all touches.
    void show(const Vec2& startPosition, SceneNode* content);
    void close();

private:
    Vec2 _startPosition;
    RefPtr<SceneNode> _background, _content;
};

}  // namespace talvek::parts
