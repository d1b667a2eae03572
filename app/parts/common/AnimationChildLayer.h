#pragma once

#include "engine/scene/Layer.h"
#include "lib/Names.h"

namespace talvek::parts {

// A layer whose children always have its opacity, so that one timeline fades them all, whatever they had before.
class AnimationChildLayer : public Layer {
public:
    static constexpr auto KEY_CLASS_NAME = "AnimationChildLayer";
    static AnimationChildLayer* create() { return make<AnimationChildLayer>(); }
    bool init() override;

    void setOpacity(uint8_t opacity) override;
    using Layer::addChild;
    void addChild(SceneNode* child, int z, int tag) override;
    void addChild(SceneNode* child, int z, const std::string& name) override;
};

}  // namespace talvek::parts
