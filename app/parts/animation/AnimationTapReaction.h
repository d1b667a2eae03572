#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// Sparks under the finger, in every scene. The launch adds one to the engine's notification node.
class AnimationTapReaction : public BuilderPart {
public:
    static AnimationTapReaction* create() { return make<AnimationTapReaction>(); }
    bool init() override;

private:
    void play(const Vec2& place);
};

}  // namespace talvek::parts
