/*
 * Draws an animated marker at its target's place, looking that place up again with every visit.
 */
#include "app/parts/tutorial/TutorialAlert.h"

#include "lib/Assert.h"

namespace talvek::parts {

bool TutorialAlert::init() {
    if (!SceneNode::init()) return false;
    _layout = BuilderNode::createFromFile("ccbi/parts/animation/TutorialAlert.ccbi");
    if (!ASSERTED(_layout)) return false;
    addChild(_layout);
    return true;
}

void TutorialAlert::attachTo(SceneNode* target, const Vec2& offset) {
    _target = target;
    // The offset moves the layout inside this node, because visit() overwrites the position of the
    // node itself.
    _layout->setPosition(offset);
    _layout->runAnimation(BuilderNode::DEFAULT_ANIMATION_NAME);
}

void TutorialAlert::visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) {
    // Without a target, detached or destroyed, nothing is drawn, children included.
    if (!_target) return;
    setWorldPosition(_target->getWorldPosition());
    SceneNode::visit(renderer, parentTransform, flags);
}

}  // namespace talvek::parts
