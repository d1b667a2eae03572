#pragma once

#include "engine/base/Math.h"

namespace engine {

class SceneNode;

// Marks nodes that show only what lies in their box: scrolling views inherit from it beside `SceneNode`.
class TouchWindow {
public:
    virtual ~TouchWindow() = default;
};

// Whether a touch at this world point can mean the node: it is shown, and the point lies in the box of every scrolling
// view above it. The box of the node itself is not asked.
bool touchReaches(const SceneNode* node, const Vec2& point);

// How far a finger may go, in points, before a tap becomes a drag.
constexpr float DRAG_DISTANCE = 5;

}  // namespace engine
