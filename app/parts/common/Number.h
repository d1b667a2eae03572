#pragma once

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::parts {

// A number made of digit pictures. Up to three of them, with the sign, have their middle at the node's place.
class Number : public SceneNode {
public:
    enum Color { GOLD, GREEN, RED };

    // With a sign, 0 leaves the sign's place empty.
    static Number* create(int value, Color color, bool hasSign);
    bool init(int value, Color color, bool hasSign);
    using SceneNode::init;
};

}  // namespace talvek::parts
