#pragma once

#include "engine/scene/SceneNode.h"
#include "lib/Events.h"
#include "lib/Names.h"

namespace engine {
class Touch;
}

namespace talvek::parts {

// Makes a node a handle that follows the finger from side to side. Each new place is told to all as an event, whose data
// is a `Vec2` with the handle's x and the finger's y in the world.
class Slider : public SceneNode {
public:
    static constexpr auto KEY_POSITION_NOTIFFICATE = event::SLIDER_MOVED;

    // Takes the handle in, and its scale over.
    static Slider* create(SceneNode* handle);
    bool init(SceneNode* handle);
    using SceneNode::init;

    // In the world. Touches elsewhere do nothing, so the owner has to set it.
    Rect touchArea;
    // In the world; only its sides count. At first the whole screen.
    Rect moveRange;
    bool isSlideEnabled = true;

private:
    void setupHandler();
    void follow(const Touch* touch);

    Vec2 _position;
};

}  // namespace talvek::parts
