#pragma once

#include "engine/base/Math.h"
#include "engine/base/RefCounted.h"
#include "lib/Names.h"

namespace talvek {

class EffectSprite3D;

// Something that is drawn along with a 3D model, by GL calls of its own: an outline.
class Effect3D : public RefCounted {
public:
    // Inside a command of the renderer; the model's place in the world.
    virtual void draw(const Mat4& transform) = 0;
    // The model does not belong to the effect.
    virtual void setTarget(EffectSprite3D* sprite) = 0;

    // Whether the model lies below already. The model sets it.
    bool isAfterModel = false;
};

}  // namespace talvek
