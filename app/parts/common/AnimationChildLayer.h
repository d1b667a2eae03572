#pragma once

#include "engine/scene/Layer.h"
#include "lib/Names.h"

namespace talvek::parts {

// A layer whose children always have its opacity, so that one timeline fades them all, whatever they had before.
class AnimationChildLayer : public Layer {
public:
    static constexpr auto KEY_CLASS_NAME = "AnimationChildLayer";
    static AnimationChildLayer* create() { return make<AnimationChildLayer>(); }
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
};

}  // namespace talvek::parts
