#include "app/parts/common/AnimationChildLayer.h"

namespace talvek::parts {

bool AnimationChildLayer::init() {
    // Else the children would fade twice.
    setCascadeOpacity(false);
    return Layer::init();
}

void AnimationChildLayer::setOpacity(uint8_t opacity) {
    Layer::setOpacity(opacity);
    for (SceneNode* child : getChildren()) child->setOpacity(opacity);
}

void AnimationChildLayer::addChild(SceneNode* child, int z, int tag) {
    Layer::addChild(child, z, tag);
    child->setOpacity(getOpacity());
}

void AnimationChildLayer::addChild(SceneNode* child, int z, const std::string& name) {
    Layer::addChild(child, z, name);
    child->setOpacity(getOpacity());
}

}  // namespace talvek::parts
