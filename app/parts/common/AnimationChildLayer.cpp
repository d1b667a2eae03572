/*
 * Copies the layer's opacity to its direct children at every update, which runs from onEnter to
 * onExit; cascading carries it further down.
 */
#include "app/parts/common/AnimationChildLayer.h"

#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

void AnimationChildLayer::onEnter() {
    Layer::onEnter();
    startUpdate();
    NodeUtil::setCascadeOpacityEnabledRecursion(true, this);
}

void AnimationChildLayer::onExit() {
    stopUpdate();
    Layer::onExit();
}

void AnimationChildLayer::update(float) {
    for (SceneNode* child : getChildren()) child->setOpacity(getOpacity());
}

}  // namespace talvek::parts
