/*
 * Wraps the normal visit of a node in a push and a pop of its clipping region.
 */
#include "engine/draw/ClipNode.h"

#include "engine/draw/Renderer.h"

namespace engine {

ClipNode* ClipNode::create() { return make<ClipNode>(); }

ClipNode* ClipNode::create(const Rect& region) {
    ClipNode* node = create();
    if (node) node->setClippingRegion(region);
    return node;
}

void ClipNode::setClippingRegion(const Rect& region) {
    _region = region;
    _hasRegion = true;
}

void ClipNode::visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) {
    // Decided once, before the children run: if one of them switches clipping meanwhile, push and
    // pop still come in pairs.
    const bool clips = _clipping && _hasRegion && isVisible();
    if (clips) renderer->pushClip(_region, parentTransform * getNodeToParentTransform());
    SceneNode::visit(renderer, parentTransform, flags);
    if (clips) renderer->popClip();
}

}  // namespace engine
